#pragma once
#include "core/popups/popup_base.h"
#include "core/widgets/download_mark.h"

class TouchBox;

// The mark on an entry of the lab. A game that is on the device can be played.
class LabMark : public DownloadMark {
    COMPONENT(LabMark)
protected:
    void Rest() override;
};

// The lab: a menu of the games that are played over the lobby. The first touch on one downloads it, the next one opens
// it. The beat runner is for who has an arcade coin.
class QuaveraLab : public Popup_Base {
    COMPONENT(QuaveraLab)
public:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

    void OnStartTodaysNyang();  // the cat shooter
    void OnStartRuraDivove();   // the beat runner; its menu asks too when the coins are used up
    void OnClose();
    void ActiveWallBoxCollider(bool active);

private:
    enum Lab { CAT_SHOOTER, BEAT_RUNNER };

    void LoadLab(Lab lab);
    void Download(Lab lab);
    Routine AskForPatience(Lab lab);
    Routine Open(Lab lab);
    Routine OpenWithCoin();
    void OnClosePopup() override;

    std::vector<Ref<LabMark>> loadingSprites;  // of each entry
    Ref<TouchBox> wallBoxCollider;             // over the whole popup, while a game is played
    std::vector<bool> m_isMoving;              // the entry's mark tells of a download
    Routine m_start;
};
