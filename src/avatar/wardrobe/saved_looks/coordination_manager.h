#pragma once
#include "avatar/model/figure_char.h"
#include "platform/scene/component.h"

class CoordinationUI;
class NetComponent_Coodination;
struct WearSlots;

// A look that the player keeps, with the inventory slots that its items had then.
struct SavedLook {
    FigureChar look;
    FigureChar_Slot slots;
};

// The looks that the player keeps on the server. It loads them when it starts, and opens their window.
class CoordinationManager : public Component {
    COMPONENT(CoordinationManager)
public:
    static constexpr int LOOKS_A_LEVEL = 5, LEVELS = 3;
    using Look = std::shared_ptr<const SavedLook>;

    void OnCreate() override;
    void OnStart() override { Init(); }
    void Init();
    bool CompleteInit = false;

    Routine Open();
    void Close();

    std::vector<Look> GetInfoList() const;  // without gaps
    Routine Save(FigureChar look, FigureChar_Slot slots);
    Routine Delete(Look look);
    // Here, so that it goes on when the window is closed meanwhile.
    void Wear(Look saved, const WearSlots& slots, Callback<void()> worn = {});
    bool IsDressing() const { return m_dressing.IsRunning(); }  // until then the closet isn't whole

private:
    struct Slot {
        Look saved;
        bool isFree = false;  // one that can't be read, or hasn't been, is not: saving there would lose a look
    };

    Routine LoadAll();
    Routine PutOn(Look saved, WearSlots slots, Callback<void()> worn);
    void Store(size_t index, Slot slot);

    std::shared_ptr<NetComponent_Coodination> m_Net;
    std::array<Slot, LOOKS_A_LEVEL * LEVELS> m_slots;  // the server counts them from 1
    bool m_mustReload = false;                         // after silence nobody knows what the server has
    Routine m_loading, m_dressing;
    Ref<CoordinationUI> m_UIScirpt;
};
