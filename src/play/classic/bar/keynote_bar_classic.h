#pragma once
#include "play/classic/pattern_manager_classic.h"
#include "play/loop/hideaway.h"

class BeatRnd_Classic;
class InGame_Lamp;
class KeynoteBar_Ani;
class LineRnd_Classic;
class SpaceCheck;
class Sprite;
class Timeline;
class Widget;

// The strip on which the player reads a mission. It has four places; the second half of a doubled mission takes them
// again. `late` is how many seconds ago something should have begun.
class KeynoteBar_Classic : public Component {
    COMPONENT(KeynoteBar_Classic)
public:
    void OnCreate() override;

    void EnableKeynoteBar(bool enable);
    void SetKeynote(int _slot, const KeyPattern_Classic& _pattern);
    // Clears the place in a beat, and shows this in two.
    Routine NextKeynote(int _slot, KeyPattern_Classic _pattern, float late = 0);
    void LineStart(int _slot, bool _isSpace, float late = 0);
    void StartBeat(int _slot, bool _isSpace);
    void EndBeat(int _slot, bool _isSpace);

    void SuccessBeat(int _slot, uint32_t _beatCount);
    void FailureBeat(int _slot, uint32_t _beatCount);
    void SuccessSpace(int _slot);
    void FailureSpace(int _slot);

private:
    BeatRnd_Classic& Keys(int slot) const;
    LineRnd_Classic& Line(int slot) const;
    void EndMission();
    void FeverTime(bool _isFever);
    void SetBPM(float _bpm, float) { m_BeatTerm = 60 / _bpm; }
    void OnHideKeynote(bool _hide) { m_hideaway.Hide(Object(), _hide); }

    std::vector<Ref<SpaceCheck>> m_SpaceCheck;  // these two by slot
    std::vector<Ref<Timeline>> LineTemp;
    Ref<InGame_Lamp> m_Lamp;
    std::vector<Ref<Sprite>> m_Base;
    Ref<KeynoteBar_Ani> m_BaseAni;
    Ref<Sprite> m_LuckCoinSprite;

    std::array<Ref<BeatRnd_Classic>, CLASSIC_PLACES> m_BeatRnd;
    std::array<Ref<LineRnd_Classic>, CLASSIC_PLACES> m_LineRnd;
    Ref<Widget> m_KeynoteBarWidget;
    float m_BeatTerm = 0;
    bool m_enableLuckyCoinSprite = false;
    Hideaway m_hideaway;
};
