#pragma once
#include "platform/scene/component.h"
#include "platform/scene/routine.h"
#include "shop/boxes/random_draw.h"

class BoxPreview;
class DrawnPrize;
class Label;
class PrizeRow;
class SceneObject;
class Sprite;
class TweenScale;
enum class BOX_PREVIEW : int;
struct BoxItemInfo;
struct GeneralInfo;

// Draws from a random box or a treasure. Each prize comes under a cover, which a touch takes away: a shutter that runs
// up, or a chest that opens. A treasure is drawn from once.
class BoxPreview_RamdomResult : public Component {
    COMPONENT(BoxPreview_RamdomResult)
public:
    void OnEnable() override;
    void OnDisable() override;

    void Open(const GeneralInfo& box, BOX_PREVIEW kind);
    void OnScrollPress();  // the cover
    void ItemTry();
    void ItemGet();
    bool MayLeave() const { return m_mayLeave; }

private:
    enum class Step { Waiting, Covered, Revealed };

    void RecvRandomBoxSuccess(bool isSuccess, uint32_t serial, bool isAccepted, eItemType type, int id, DAY day);
    void SetStep(Step step);
    Routine Draw();
    Routine Keep();
    Routine Uncover();
    Routine MoveShutter(float y);
    void ShowChest(int frame);
    BoxPreview& Window() const;

    RandomDraw m_draw;
    BOX_PREVIEW m_kind{};
    Step m_step{};
    bool m_mayLeave = false;  // the server has refused something, and keeps the prize for the player
    std::optional<RandomDraw::Answer> m_answer;
    Routine m_Check;

    Ref<DrawnPrize> m_prize;
    Ref<Label> m_TitleLabel;
    Ref<SceneObject> m_close, m_Drag, m_hint, m_buttons, m_tryBtn, m_scrollBtn, m_terms;
    Ref<Sprite> m_chest;
};

// All that was in a package, for a moment or until it is touched.
class BoxPreview_PackageResult : public Component {
    COMPONENT(BoxPreview_PackageResult)
public:
    void Open(const std::vector<std::shared_ptr<BoxItemInfo>>& contents);
    void Action();  // a touch

private:
    Routine Play();

    Ref<PrizeRow> m_row;
    Ref<TweenScale> m_baseSprite;
    Routine m_Check;
    bool m_isLoad = false;  // contents have been shown; before the first ones, a touch does nothing
};
