/*
 * Shows two paged legal texts and gathers the player's consent to both. OnStart loads each text
 * from built-in files into its own PageToggleGroup, with a numbered toggle for each page. A
 * toggle's change handler calls ShowPage, which puts the chosen page into the label and resets the
 * scroll position. The two consent buttons go through Agree, which tells LoginUI once both
 * consents are given.
 */
#include "lobby/login/contract_popup.h"

#include "lobby/login/login_text.h"
#include "lobby/login/login_ui.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/toggle.h"

REFLECT(ContractPopup, Component,
        FIELDS(m_GameCheck, m_CollectCheck, m_GameLabel, m_CollectLabel, m_GameScrollView, m_CollectScrollView,
               gameTransform, gameTogglePos, collectionTransform, collectTogglePos, m_PrefabPageButton),
        METHODS(GameContract, CollectContract, LinkAccessTerms, LinkPersonalData, OnClose))

void ContractPopup::OnCreate() {
    m_GameCheck->SetActive(false);
    m_CollectCheck->SetActive(false);
}

void ContractPopup::OnStart() {
    std::string folder = "TermsOFUse/" + locale;
    Load(termsOfService, 1, folder + "/TermsOfService/TermsOfService_Page", *gameTransform,
         gameTogglePos->LocalPosition());
    Load(PrivacyPolicy, 2, folder + "/PrivacyPolicy/PrivacyPolicy_Page", *collectionTransform,
         collectTogglePos->LocalPosition());
}

void ContractPopup::Load(PageToggleGroup& group, int groupID, const std::string& path, SceneObject& parent,
                         glm::vec3 anchor) {
    // Page numbers start at 1 and the first missing file ends the text, so pages after a gap are
    // not loaded.
    while (group.pageText.size() < MAX_PAGE_COUNT) {
        auto page = Files::ReadBuiltin(fmt::format("{}{}.txt", path, group.pageText.size() + 1));
        if (!page) break;
        group.pageText.push_back(std::move(*page));
    }
    int count = int(group.pageText.size());
    for (int i = 0; i < count; ++i) {
        SceneObject& button = Scene::Copy(*m_PrefabPageButton, &parent);
        // The row ends one step to the left of the anchor: 3 pages at 40 units stand at -120, -80
        // and -40.
        button.SetLocalPosition(anchor + glm::vec3((i - count) * TOGGLE_BTN_SIZE, 0, 0));
        button.GetInChildren<Label>(true)->SetText(std::to_string(i + 1));
        Toggle& toggle = *button.Get<Toggle>();
        toggle.SetGroup(groupID);
        // The group is captured by reference, which holds because both groups are members of this
        // popup.
        toggle.ChangeHandlers().Add(this, [this, &group] { ShowPage(group); });
        group.pageToggles.push_back(toggle);
    }
    // Turned on only after each page has its handler, and skipped if no page was found.
    if (count > 0) group.pageToggles[0]->Set(true);
}

void ContractPopup::ShowPage(const PageToggleGroup& group) {
    // The address tells the two groups apart, so callers must pass the members themselves, not
    // copies.
    bool isGame = &group == &termsOfService;
    std::string text;
    for (size_t i = 0; i < group.pageToggles.size() && text.empty(); ++i)
        if (group.pageToggles[i]->IsOn()) text = group.pageText[i];
    (isGame ? m_GameLabel : m_CollectLabel)->SetText(text);
    (isGame ? m_GameScrollView : m_CollectScrollView)->ResetPosition();
}

void ContractPopup::Agree(bool& consent, const Ref<SceneObject>& mark) {
    // A second tap takes the consent back.
    consent = !consent;
    mark->SetActive(consent);
    if (m_isGame && m_isCollect) LoginUI::Inst()->ConfirmContract();
}

void ContractPopup::GameContract() {
    Agree(m_isGame, m_GameCheck);
}
void ContractPopup::CollectContract() {
    Agree(m_isCollect, m_CollectCheck);
}
void ContractPopup::LinkAccessTerms() {
    Device::OpenAddress(LoginText::GetText(LoginTextEnum::Terms_of_Service));
}
void ContractPopup::LinkPersonalData() {
    Device::OpenAddress(LoginText::GetText(LoginTextEnum::PrivacyPolicy));
}

void ContractPopup::OnClose() {
    Object().SetActive(false);
    LoginUI::Inst()->ContractClosed();
}
