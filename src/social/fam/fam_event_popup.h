#pragma once
#include "core/screens/soft_key.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/popup_list.h"
#include "social/fam/fam_event.h"

class AmountInput;
class FamEventPrize;
class InputField;

// The drop-down list of the currencies: "0" is cash, "1" is beat. Its rows show their icon and name.
class FamEventCurrencyList : public PopupList {
    COMPONENT(FamEventCurrencyList)
public:
    void Show() override;
    eItemType Chosen() const { return TypeOf(Value()); }

private:
    static eItemType TypeOf(const std::string& item);

    Ref<SceneObject> m_Row;
};

// The prize of one rank, as the master sets it.
class FamEventPrizeInput : public Component {
    COMPONENT(FamEventPrizeInput)
public:
    void Reset();
    const FamEvent_ProductInfo& Prize() const { return m_Prize; }
    void OnInputAmount();
    void OnClickRewardSelect();

private:
    void SetRewardType(eItemType type);

    FamEvent_ProductInfo m_Prize;
    Ref<Sprite> spIcons;
    Ref<Label> spName;
    Ref<AmountInput> inputAmount;
    Ref<FamEventCurrencyList> plType;
};

// The popup in which a fam's master sets up a contest, and looks at it again before it begins.
class FamEventContribution : public Component, public IBack {
    COMPONENT(FamEventContribution)
public:
    static constexpr int limiteCash = 10'000, limiteBeat = 1'000'000;  // of one prize

    void OnCreate() override;
    void Open();
    void Close();
    bool BackClose() override;

    void ShowExpense();
    void OnClickRewardSelect_Date();
    void OnClickOpenCheck();
    void OnClickOpen();
    void OptionShow();  // back from the second look

private:
    void Reset();
    void SettingCheckPopup();
    FamEvent_RewardInfo Prizes() const;

    std::string eventName;
    int eventDuration = 1;
    Ref<SceneObject> goOption, goCheckPopup;
    Ref<InputField> inputEventTitle;
    Ref<PopupList> plDateType;
    std::vector<Ref<FamEventPrizeInput>> rewardResource;
    std::vector<Ref<FamEventPrize>> checkPopupResource;  // both from rank 1
    Ref<Label> lbPopupTitle, lbComment, lbCategoryTitle, lbCategoryDate, lbCategoryReward, lbCategoryPossession,
        lbCategoryExpense, lbPossessionBeat, lbPossessionCash, lbExpenseBeat, lbExpenseCash, lbCheckTitle,
        lbCheckEventName, lbCheckEventDuration, lbCheckComment;
};
