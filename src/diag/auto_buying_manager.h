#pragma once
#include "data/catalogue/item_types.h"
#include "platform/scene/routine.h"
#include "platform/scene/scene_object.h"

class Label;
class NetScenario_Shop;
class ProgressBar;
struct ItemInfo;
struct ItemTableClass;

// Sends the catalogue through the server, for testers: each item is bought for each of its periods, or dyed in all its
// colours, and given up again. What doesn't add up is listed, the newest first. A run goes on where the last one ended.
class AutoBuyingManager : public Component {
    COMPONENT(AutoBuyingManager)
public:
    static Ref<AutoBuyingManager> Create();

    void OnStart() override;

    // The new items, or all that are for sale.
    void StartBuying() { Begin(Work::Buying, false, true); }
    void ContinueBuying() { Begin(Work::Buying, false, false); }
    void StartBuyingAll() { Begin(Work::Buying, true, true); }
    void ContinueBuyingAll() { Begin(Work::Buying, true, false); }
    void StartDyeing() { Begin(Work::Dyeing, false, true); }
    void ContinueDyeing() { Begin(Work::Dyeing, false, false); }
    void StartDyeingAll() { Begin(Work::Dyeing, true, true); }
    void ContinueDyeingAll() { Begin(Work::Dyeing, true, false); }
    void StopBuying();  // once what is being bought has been given up again
    void OnToggleContainer();

    bool RunningBuyingProcess() const { return m_run.IsRunning(); }
    const std::vector<std::string>& Report() const { return m_lines; }

private:
    enum class Work { Buying, Dyeing };
    using Copies = std::set<std::pair<int, int>>;  // slots, with what lies in them
    struct Copy {
        TABLE_TYPE type{};
        int slot = 0, id = 0;
    };

    void Begin(Work work, bool isAll, bool isFromStart);
    Routine Run(Work work, bool isAll);
    std::vector<std::shared_ptr<ItemTableClass>> ListOf(Work work, bool isAll) const;
    Routine Buy();
    Routine BuyAndGiveUp();
    Routine DyeThrough();
    Routine Dye(int id);
    Routine GiveUp(Copy copy);
    static Copies OwnedOf(TABLE_TYPE type);
    static std::vector<Copy> NewOf(TABLE_TYPE type, int id, const Copies& before);

    void InitCount(int maxCount);
    void SetCount(int currentCount);
    void Add(const std::string& text, const std::string& about);
    void SetFailReason(const std::string& reason);
    std::string Entry() const;
    int ReadProgress() const;
    void WriteProgress() const;

    Ref<ProgressBar> Progress;
    Ref<Label> Percent, TextList;
    Ref<SceneObject> Container;

    Routine m_run;
    bool m_isStopped = false;
    int m_maxCount = 0, m_position = 0;  // the one that is worked on, counted from 1
    std::string m_path;                  // where the progress of this kind of run is kept
    const ItemInfo* m_item = nullptr;
    DAY m_period{};
    std::vector<Copy> m_bought;
    Copy m_dyed;                // the bought copy, in its present colour
    bool m_canBeDyed = true;    // there are materials for more colours
    std::vector<std::string> m_lines;
};
