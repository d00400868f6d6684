#pragma once
#include "platform/scene/component.h"

class DropBoxes;
class Spectrum_Cat;
class Sprite;

// The selected cat's level, and the points that it has gathered towards the next one.
class Spectrum_CatExp : public Component {
    COMPONENT(Spectrum_CatExp)
public:
    void OnCreate() override;

    void SetState();  // as the selected cat is stored
    void AddExp(int addExp);
    bool IsLevelUp(int addExp) const;  // whether these points would bring the next level
    void LevelUp(bool debug);          // by hand it drops no box
    void LevelDown(bool debug) { ChangeLevel(-1, !debug); }
    int GetCurrExp() const { return currExp; }
    int GetLevel() const { return level; }
    void SaveExp();
    void ResetLevel();
    void SetAlive(bool alive) { isAlive = alive; }

private:
    int NeedFor(int ofLevel) const;
    int WithRate(int points) const;
    void ChangeLevel(int by, bool glows);
    void SetExpGauge(bool refreshBaseSprite);
    void SetLevelSprite();
    Routine Glow();

    Ref<Spectrum_Cat> cat;
    Ref<DropBoxes> dropItem;
    Ref<Sprite> expBaseSprite, expGaugeSprite, levelNumber1, levelNumber2;
    std::vector<std::string> levelNumberNames;
    std::vector<int> needExps;  // to leave each level
    int level = 0, currExp = 0, currNeedExp = 1;
    bool isAlive = false;  // points count from the first song's start on
    Routine m_glow;
};
