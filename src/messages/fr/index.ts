import account from "./account.json";
import admin from "./admin.json";
import appCoque from "./app.coque.json";
import appForm from "./app.form.json";
import appOnboarding from "./app.onboarding.json";
import appPush from "./app.push.json";
import appSocle from "./app.socle.json";
import appUi from "./app.ui.json";
import catalog from "./catalog.json";
import common from "./common.json";
import erpAccueil from "./erp.accueil.json";
import erpAchats from "./erp.achats.json";
import erpAdmin from "./erp.admin.json";
import erpAgenda from "./erp.agenda.json";
import erpCaisse from "./erp.caisse.json";
import erpConges from "./erp.conges.json";
import erpContacts from "./erp.contacts.json";
import erpCrm from "./erp.crm.json";
import erpDepenses from "./erp.depenses.json";
import erpDiscussions from "./erp.discussions.json";
import erpEmployes from "./erp.employes.json";
import erpFabrication from "./erp.fabrication.json";
import erpFacturation from "./erp.facturation.json";
import erpFeuillesDeTemps from "./erp.feuilles-de-temps.json";
import erpPlateforme from "./erp.plateforme.json";
import erpProjets from "./erp.projets.json";
import erpRecrutement from "./erp.recrutement.json";
import erpSiteWeb from "./erp.site-web.json";
import erpStock from "./erp.stock.json";
import erpTodo from "./erp.todo.json";
import erpVentes from "./erp.ventes.json";
import errors from "./errors.json";
import incidents from "./incidents.json";
import mobile from "./mobile.json";
import request from "./request.json";
import start from "./start.json";

export const fr = {
  account,
  admin,
  catalog,
  common,
  errors,
  incidents,
  mobile,
  request,
  start,
  erp: {
    plateforme: erpPlateforme,
    ventes: erpVentes,
    facturation: erpFacturation,
    crm: erpCrm,
    contacts: erpContacts,
    caisse: erpCaisse,
    stock: erpStock,
    achats: erpAchats,
    fabrication: erpFabrication,
    employes: erpEmployes,
    conges: erpConges,
    depenses: erpDepenses,
    recrutement: erpRecrutement,
    "feuilles-de-temps": erpFeuillesDeTemps,
    projets: erpProjets,
    todo: erpTodo,
    discussions: erpDiscussions,
    agenda: erpAgenda,
    "site-web": erpSiteWeb,
    accueil: erpAccueil,
    admin: erpAdmin,
  },
  app: {
    coque: appCoque,
    form: appForm,
    onboarding: appOnboarding,
    push: appPush,
    socle: appSocle,
    ui: appUi,
  },
};

export type Texts = typeof fr;
