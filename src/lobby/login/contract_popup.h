/*
 * Declares the popup that holds the player's two consents and the pages of both texts.
 */
#pragma once
#include "platform/scene/scene_object.h"

class Label;
class ScrollView;
class Toggle;

// The terms of use and of privacy, in pages. The log-in goes on once the player has agreed to both.
class ContractPopup : public Component {
    COMPONENT(ContractPopup)
public:
    void OnCreate() override;
    void OnStart() override;

    void GameContract();
    void CollectContract();
    void LinkAccessTerms();
    void LinkPersonalData();
    void OnClose();

    // Names the folder that the pages are read from. OnStart uses it once, so a later change
    // doesn't reach a popup that has already started.
    static inline std::string locale = "kr";

private:
    // The page limit holds for each text by itself; the button size is the distance between
    // neighbouring page toggles.
    static constexpr int MAX_PAGE_COUNT = 10, TOGGLE_BTN_SIZE = 40;

    // The two vectors run in parallel: pageToggles[i] shows pageText[i].
    struct PageToggleGroup {
        std::vector<Ref<Toggle>> pageToggles;
        std::vector<std::string> pageText;
    };
    void Load(PageToggleGroup& group, int groupID, const std::string& path, SceneObject& parent, glm::vec3 anchor);
    void ShowPage(const PageToggleGroup& group);
    void Agree(bool& consent, const Ref<SceneObject>& mark);

    // Both begin as false, matching the marks that OnCreate hides.
    bool m_isGame = false, m_isCollect = false;
    Ref<SceneObject> m_GameCheck, m_CollectCheck;
    Ref<Label> m_GameLabel, m_CollectLabel;
    Ref<ScrollView> m_GameScrollView, m_CollectScrollView;
    Ref<SceneObject> gameTransform, gameTogglePos, collectionTransform, collectTogglePos;
    Ref<SceneObject> m_PrefabPageButton;
    PageToggleGroup termsOfService, PrivacyPolicy;
};
