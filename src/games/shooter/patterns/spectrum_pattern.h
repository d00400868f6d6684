#pragma once
#include "platform/scene/scene_object.h"
#include "play/bubble/chart/key_note_base_info.h"

class Spectrum_Cat;
class Spectrum_MusicPlayer;
class Spectrum_XP_Pool;

// An attack pattern of a song's middle. It is drawn over the field, answers each note, and clears itself away: what it
// has let out goes its way to the end, and still answers notes meanwhile.
class Spectrum_Pattern : public Component {
    COMPONENT(Spectrum_Pattern)
public:
    void OnCreate() override;

    virtual void DrawPattern() {}
    virtual void DeletePattern() {}  // also of one that was never drawn
    virtual void PlayPattern(KeyNoteRecord) {}
    virtual void TakeBack() {}  // everything, at once

    const std::vector<Ref<SceneObject>>& GetObjects() const { return objects; }
    float GetPatternCastTime() const { return patternCastTime; }
    const std::string& GetPatternString() const { return patternString; }
    bool IsDrawing() const { return isDrawing; }

protected:
    bool IsHell() const;
    int Difficulty() const;

    std::vector<Ref<SceneObject>> objects;  // what homing shots aim at
    bool isDrawing = false;
    Ref<Spectrum_Cat> cat;
    Ref<Spectrum_MusicPlayer> musicPlayer;
    Ref<Spectrum_XP_Pool> xpPool;

private:
    float patternCastTime = 0;  // how long ahead it wants a note, so that its answer lands on it
    std::string patternString;
};
