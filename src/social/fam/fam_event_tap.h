#pragma once
#include "core/widgets/custom_wrap.h"
#include "platform/scene/scene_object.h"
#include "social/fam/fam_event.h"
#include "social/fam/fam_info.h"

class Button;
class FamEventContribution;
class Label;
class Sprite;

// A prize as it is shown: its currency and amount.
class FamEventPrize : public Component {
    COMPONENT(FamEventPrize)
public:
    void Show(const FamEvent_SlotInfo& prize);
    // With the currency's name, if there is a label for it.
    static void SetRewardResource(Sprite& icon, Ref<Label> name, eItemType type);

private:
    Ref<Sprite> m_Icon;
    Ref<Label> m_Amount;
};

// ---- Who has given how much

class FamEventRankItem : public Component {
    COMPONENT(FamEventRankItem)
public:
    void SetData(int rank, const FamMemberInfo& info);
    void SetOff();
    void SelectItem(bool isSelect);
    void OnClickItem();

private:
    Ref<Sprite> spBack, spRank, spGenderIcon;
    Ref<SceneObject> spSelect;
    Ref<Label> m_Rank, lbUserName, lbScore;
    uint32_t uid = 0;
};

class FamEventRankList : public CustomWrap {
    COMPONENT(FamEventRankList)
public:
    struct Place {
        int rank;  // who gives as much shares it, and the next amount has the next number
        FamMemberInfo member;
    };
    static std::vector<Place> Ranking(std::vector<FamMemberInfo> members);

    void OnStart() override;
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;
    void Refresh();
    void Select(uint32_t uid);  // and look at them
    void SelectFirst();

private:
    std::vector<Place> m_places;
    uint32_t m_selected = 0;
    int m_ScrollMinCount = 8;  // so many fit without scrolling
};

// ---- The page

// The contest of the player's fam. Its master opens it and, when its time is over, settles it.
class FamEventTap : public Component {
    COMPONENT(FamEventTap)
public:
    void OnDisable() override;
    void Setting();  // event or fam have changed
    void Show();     // its tab has been opened
    void OnClickEventOpen();
    Routine OnClickCalculate();

private:
    void StartDateTime();
    Routine CountDown(DateTime end);

    Ref<SceneObject> goEventOpneButton, goEventCalculateButton, m_Facts, m_Hint;
    Ref<FamEventContribution> goEventPopup;
    Ref<Label> lbEventType, lbEventName, lbEventDate;
    std::vector<Ref<FamEventPrize>> rewardData;  // from rank 1
    Ref<FamEventRankList> goEventRankList;
    Routine iDateTimer;
};
