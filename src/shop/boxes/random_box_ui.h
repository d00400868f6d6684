#pragma once
#include "shop/boxes/box_ui_base.h"
#include "shop/boxes/random_draw.h"

class DrawnPrize;
class RandomBoxShutter;

// Opens random boxes and treasures: the prize comes behind a shutter, which the player pulls up, and may be changed for
// another one as long as draws and lucky coins last.
class RandomBoxUI : public BoxUI_Base {
    COMPONENT(RandomBoxUI)
public:
    void OnCreate() override;
    static Ref<RandomBoxUI> Inst() { return m_inst; }
    void SetRandomBox_AddInfo(int luckycoin, int maxdraw);

    void Open() override;
    void Retry();
    void Accept();
    void GoBack() override;

protected:
    void SetBox(int boxID) override;
    void SetInit() override;

private:
    void RandomBoxSuccess(bool isSuccess, uint32_t number, bool isReceived, eItemType type, int id, DAY day);
    void LetLeave(bool isAllowed);
    Routine PopItem();
    Routine BoxAnimation();

    RandomDraw m_draw;
    bool m_isSelectAccept = true;  // no prize waits to be accepted

    Ref<DrawnPrize> m_prize;
    Ref<SceneObject> m_NormalSet, m_RetrySet;  // the buttons before the first draw, and after each
    Ref<SceneObject> m_close;
    Ref<RandomBoxShutter> m_Shutter;

    static inline Ref<RandomBoxUI> m_inst;
};
