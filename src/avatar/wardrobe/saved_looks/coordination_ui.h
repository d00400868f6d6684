#pragma once
#include "avatar/model/figure_char.h"
#include "platform/scene/component.h"

class Button;
class CoordinationCharSlot;
class CoordinationManager;
class CoordinationSlot;
struct SavedLook;
struct WearSlots;

// The window of saved looks: what the player wears now, and five looks on each tab.
class CoordinationUI : public Component {
    COMPONENT(CoordinationUI)
public:
    using Look = std::shared_ptr<const SavedLook>;

    void Init(CoordinationManager& manager);
    void RefreshUI(bool isFirst);  // not the first time: one more tab has been bought
    void RenderingUpdate();

    void OpenSlot(int tab);
    void Save();
    Routine Delete(Look saved);
    Routine ChangeCoordi(Look saved);
    Routine AddSlot();
    void Close();

    // Where the look's items lie now; none when the player lacks one of them.
    static std::optional<WearSlots> FindSlots(const SavedLook& saved);

private:
    bool MustWait() const;  // for a picture, which the player is told

    std::vector<Ref<CoordinationSlot>> Slot;
    Ref<CoordinationCharSlot> NowSlot;
    std::vector<Ref<Button>> SlotLevelButtons;
    Ref<SceneObject> AddSlotButton;

    Ref<CoordinationManager> m_Manager;
    int m_tapNumber = -1;
};
