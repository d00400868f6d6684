#pragma once
#include "platform/scene/carrier.h"
#include "platform/scene/component.h"

class CharRnd;

// On the object that carries a couple during an emote, such as a swing. It remembers where each body hung before.
// The room announces the couple with an empty one, whose uids the real one takes over.
class CoupleOnLink : public Component, public Carrier {
    COMPONENT(CoupleOnLink)
public:
    void SetDown() override { UnlinkAll(); }
    void OnDestroy() override { UnlinkAll(); }

    std::vector<uint32_t> WaitroomUid;
    bool IsUID(uint32_t uid) const;
    bool IsEmotionObjectLoad() const { return bool(m_EmotionObj); }
    Ref<SceneObject> EmotionObject() const { return m_EmotionObj; }

    // Notes the body's place; the caller then hangs it on the object. False when that avatar is linked already.
    bool Init(Ref<CharRnd> rnd, Ref<SceneObject> body, Ref<SceneObject> emotionObj);
    bool IsLinked(Ref<CharRnd> rnd) const;
    // Put bodies back, as the end of the object does.
    void Unlink(Ref<CharRnd> rnd);
    void UnlinkAll();

private:
    struct PrevData {
        Ref<CharRnd> rnd;
        Ref<SceneObject> Body, Parent;
        glm::vec3 localPos;
        glm::quat localRot;
        glm::vec3 localScale;

        void Restore() const;
    };

    std::vector<PrevData> listPrevData;
    Ref<SceneObject> m_EmotionObj;
};

// On the object that carries a couple on the couple page.
class CoupleOnlink_Profile : public Component {
    COMPONENT(CoupleOnlink_Profile)
public:
    // Turns the object to the page's camera and notes the avatar. False when it was noted before.
    bool IsLink(Ref<CharRnd> rnd);

private:
    std::vector<Ref<CharRnd>> m_list;
};
