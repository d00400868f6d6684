#pragma once
#include "core/widgets/download_mark.h"

enum class UITYPE : int;

// The mark on a card. A game that is on the device can be played.
class LabMark : public DownloadMark {
    COMPONENT(LabMark)
protected:
    void Rest() override;
};

// A game of the lab, as the menu shows it. Its card in the menu's template says all that the lab knows of it. The first
// touch downloads the game, the next one opens it.
class LabCard : public Component {
    COMPONENT(LabCard)
public:
    void OnCreate() override;
    void OnFrame() override;
    void Start();  // for its button

    UITYPE Screen() const;
    bool IsUpright() const { return isUpright; }
    bool CostsCoin() const { return costsCoin; }
    bool IsOnDevice() const;
    void Download();  // once is enough
    void HideMark();

private:
    Routine AskForPatience();

    std::vector<UITYPE> screens;  // the first one opens the game; the others come with it
    bool isUpright = false;
    bool costsCoin = false;  // it is for who has an arcade coin
    Ref<LabMark> mark;
    bool m_isMoving = false;  // the mark tells of a download
};
