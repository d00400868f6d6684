#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/routine.h"
#include "platform/scene/scene_object.h"

class AudioClip;
class Label;
class Sprite;
class Texture;
class TextureWidget;
class TweenPosition;
struct ABInfo;
struct ItemInfo;

// A strip of colours that runs past and stops at the one that the player has got. A tap skips it.
class Dyeing_IngPopup : public Component {
    COMPONENT(Dyeing_IngPopup)
public:
    static constexpr int SLOTS = 108, START = 3, END = 93;
    // What the strip shows in turn: places among the other colours, and -1 for the surprise itself.
    static std::vector<int> CycleOf(int others);

    void OnDisable() override;
    void Play(const ItemInfo& start, const std::vector<const ItemInfo*>& others, const ItemInfo& result,
              Callback<void()> onEnd);
    void Click();

private:
    struct ResourceData {
        std::shared_ptr<ABInfo> icon;
        std::shared_ptr<Texture> tex;
        bool isRare = false;
    };

    Routine Co_Play(ResourceData start, std::vector<ResourceData> others, ResourceData result);
    Routine Co_Tween();
    void Build(const ResourceData& start, const std::vector<ResourceData>& others, const ResourceData& result);
    void SetComplateLabel(float seconds);

    Callback<void()> m_onEnd;
    std::vector<Ref<SceneObject>> m_arrTransForm;
    float m_slotWidth = 0;

    Ref<TextureWidget> m_ResSlot;  // to copy, on the sprite of its mark
    Ref<TweenPosition> ItemRoot;
    Ref<Label> m_labelComplateTime, m_LabelSec;
    std::vector<Ref<TweenPosition>> m_TweenSample;  // ways to slow down, and the sound of each
    std::vector<std::shared_ptr<AudioClip>> m_dyeingSound;
};
