#pragma once
#include "social/ranking/window/ranking_kinds.h"

class PopupList;
class RankingListUI;
class Ranking_Help;

// A page of the ranking window: a list, and the page that explains it.
class RankingPage : public Component {
    COMPONENT(RankingPage)
public:
    void OnCreate() override;
    virtual void LoadFirst() {}  // looks at a line by itself
    virtual void LoadFirst_Cancel() {}
    virtual void Close();  // the window has slid out
    void Unfocus() { ListWrap->Focus(0); }
    void Help();

protected:
    virtual void Look(uint32_t id) {}  // at a line that was touched
    virtual std::pair<int, bool> HelpPage() const { return {}; }
    RankingListUI& Window() const;

    Ref<RankingListWrap> ListWrap;
    Ref<Ranking_Help> m_Help;
};

// Players, fams or couples by rank. What a list shows stands in the table of RankingKind.
class RankingTap_Ranked : public RankingPage {
    COMPONENT(RankingTap_Ranked)
public:
    void OnStart() override;
    void LoadDate();    // the lists have come anew
    void ChangeType();  // another one is chosen
    void LoadFirst() override;

protected:
    std::pair<int, bool> HelpPage() const override { return {Kind().help, Kind().hasLink}; }
    virtual size_t FirstKind() const { return 0; }
    const RankingKind& Kind() const;

private:
    std::vector<RANKING_TYPE> m_kinds;  // that the page offers
    Ref<PopupList> m_PopupList;
    Ref<Label> m_CycleLabel;
};

class RankingTap_Ladder : public RankingTap_Ranked {
    COMPONENT(RankingTap_Ladder)
protected:
    size_t FirstKind() const override;
    void Look(uint32_t id) override;
};

class RankingTap_Fam : public RankingTap_Ranked {
    COMPONENT(RankingTap_Fam)
protected:
    void Look(uint32_t id) override;
};

class RankingTap_Couple : public RankingTap_Ranked {
    COMPONENT(RankingTap_Couple)
protected:
    void Look(uint32_t id) override;
};
