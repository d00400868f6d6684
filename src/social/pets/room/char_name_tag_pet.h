#pragma once
#include "platform/scene/component.h"
#include "social/pets/pet_records.h"

class Label;
class PetAnimationController;
class PetEffect;
class PetTween;
class Sprite;
class Widget;

// The name over a pet in a waiting room, with a sign of what it needs, which takes touches. What happens to the pet
// rises from here. In the shop the tag itself can't be seen, but its flashes can.
class CharNameTagPet : public Component {
    COMPONENT(CharNameTagPet)
public:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

    void Init(Ref<PetAnimationController> pet, Ref<SceneObject> head);
    void Refresh();
    void Hide(bool isHide);
    void Touch(uint32_t uid);
    void OnPetTag(PetTag tag, const std::string& param1, const std::string& param2);  // the owner's uid comes first
    ePET_ALRAM_STATE m_state = ePET_ALRAM_STATE::NONE;                                // as its owner has last told it

private:
    void ChangeCamera(SceneObject* camera) { m_CamTR = camera; }
    void SetFixedNameTag(uint32_t uid, glm::vec3 pos, glm::quat rot);
    void OnAlret(int type, uint32_t sendUID, uint64_t data, uint64_t data2, const std::string& param);

    Routine ShowNeed(std::string end);
    Routine Run(PetTagData show);
    bool IsLostOnSingle(PetTag tag) const;
    void ShowGain(PetTag tag, const std::string& clip);
    void ShowCare(PetPacketType kind, const std::string& item);
    Routine ShowLevelUp(std::string clip);
    void ShowEvolution();
    Routine CountDown(std::string end);
    void SetNeed(const std::string& sprite);
    void OnTweenAction(const std::string& sprite, const std::string& text, const char* color, float delay);
    void Flash(bool isLevel, float playTimeScale, float delay);
    int Level() const;

    Ref<Label> NameLabel;
    Ref<Sprite> m_EventPopup, m_EventPrograss, m_ExpPrograss;
    Ref<PetEffect> m_petEffect;  // both to copy
    Ref<PetTween> m_tweenSource;
    Ref<Widget> m_Widget;

    Ref<PetAnimationController> m_Controll;
    Ref<SceneObject> m_objhead, m_CamTR;
    bool m_isHideNametag = true, m_isHiddenByGame = false;
    bool m_nameTagIsFixed = false;
    std::optional<std::string> m_newNeed;  // m_state isn't shown yet; a wish ends then
    std::deque<PetTagData> m_shows;
    Routine m_corotineAction;
    std::vector<Ref<SceneObject>> m_flashes;
};
