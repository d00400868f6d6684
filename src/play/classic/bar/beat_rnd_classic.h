/*
 * Declares the view of one place, which holds either keys or a space, and what it remembers
 * between calls. A caller fills it with SetBeat, calls StartSlot on the slot's beat and EndSlot
 * when the slot closes; hits may be reported before StartSlot.
 */
#pragma once
#include "platform/scene/scene_object.h"
#include "play/chart_records.h"

class ParticleSystem;
class Sprite;

// The keys of one place of the bar, and the frame on the one to press next.
class BeatRnd_Classic : public Component {
    COMPONENT(BeatRnd_Classic)
public:
    void OnCreate() override;

    void SetBeat(int _count, std::span<const KEYNOTETYPE_CLASSIC> _beat);
    void SetBeat();  // a space
    void HideBeat();
    void StartSlot();
    void EndSlot();

    void SuccessBeat(uint32_t _beatCount);
    void FailureBeat(uint32_t _beatCount);
    void SuccessSpace();
    void FailureSpace();

private:
    static constexpr size_t MOST_KEYS = 4;
    // The order is that of the rows in the sprite table, which is indexed by this value.
    enum class Shape { Left, Right, Space };
    // The first three are the table's columns in order; Hidden has to stay behind them.
    enum class State { Waiting, Hit, Missed, Hidden };
    struct KeyView {
        Ref<Sprite> sprite, flash;
        Ref<ParticleSystem> particles;
        Shape shape = Shape::Left;
        State state = State::Hidden;
    };

    KeyView FindKey(std::string_view name) const;
    void RND(KeyView& key, KEYNOTETYPE_CLASSIC _type);
    void Paint(KeyView& key, State state);
    void Hit(KeyView& key);
    void Focus(const KeyView* key);
    void FeverTime(bool _isFever);
    Routine KeyPressEffect(Ref<Sprite> _keyeffect);

    std::array<KeyView, MOST_KEYS> m_keys;
    KeyView m_space;
    Ref<SceneObject> m_KeyFocus;
    // Tells StartSlot whether to look for the next press among the keys or at the space.
    bool m_isSpace = false;
    bool m_isFever = false;
    bool m_isActive = false;  // its slot hasn't ended
};
