#pragma once
#include "avatar/tags/over_head.h"

class BalloonStyle;
class CharInfo;
class CharNameTag;
class Label;
class Panel;
class TextureWidget;
enum class ChatType : int;

// What an avatar says, for some seconds over its head. The size of the text chooses one of three balloons, the worn
// balloon accessory their style. While the avatar emotes, a waiting style shows the emote's icon.
class SpeechBalloon : public Component {
    COMPONENT(SpeechBalloon)
public:
    enum class eSIZE { W100_H38 = 1, W180_H38, W184_H90 };
    static constexpr int m_WaitballonID = 349;

    SpeechBalloon();
    ~SpeechBalloon() override;
    void OnCreate() override;
    void OnEnable() override { IsActive(true); }
    void OnStart() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

    // ---- Its owner sets it up
    virtual void SetPos(SceneObject& body, float diffHeight, float balloonDepth);  // follows the body's head
    void SetPos(glm::vec3 localpos);
    void SetLabelPos(glm::vec3 localpos);
    void SetName(const std::string& name, bool isFam);  // whose lines it shows
    void SpeechBalloonType(int id);
    void SetShadow() { m_isShadow = true; }  // a copy of the player, which doesn't repeat what the player says
    void SetFontSize(int size);
    void SetFixedNameTag(glm::vec3 pos);
    Ref<CharInfo> m_Info;

    // ---- Showing
    void Chat(const std::string& name, const std::string& chat, ChatType type);
    void Play(const std::string& ment, ChatType type, const std::string& emotionName);
    virtual void SetChat(const std::string& chat, const std::string& name, ChatType type);
    virtual void Hide();
    void CancelMent(const std::string& name);
    void StopSpeechAni() { m_frames.Stop(); }
    Routine Load();  // the waiting style, ahead of its use
    bool IsLoadBaloon() const;
    bool IsStart() const { return m_isStart; }
    bool IsShown() const;
    eSIZE Size() const { return m_size; }
    int StyleID() const;

    // ---- What it listens to
    void IsActive(bool isActive);
    void HandleOnSpeechBalloonSkip(bool isSkip);
    void ChangeCamera(SceneObject* camera) { m_CamTR = camera; }
    void ChangeCameraWithRenderQueue(SceneObject* camera, int renderQueue) { ChangeCamera(camera); }
    void OnChangeDepth(int maxDepth);

    // By the size of a text in one line.
    static eSIZE SizeFor(int width, int height);

protected:
    bool RepeatsPlayer(const std::string& name) const;
    eSIZE Measure(const std::string& chat);
    void Show(eSIZE size);
    virtual float ShowTime() const { return 3; }  // seconds
    bool IsFixed() const { return m_nameTagIsFixed; }

    Ref<SceneObject> m_Head, m_CamTR;
    Ref<Label> m_Label;
    float m_diffHeight = 0, m_balloonDepth = 0;
    float m_CulHeight = 0.3f;  // room for the name tag

private:
    bool IsMeant(const std::string& name, ChatType type) const;
    eSIZE CheckHeigh(eSIZE size);
    int LinesAt(int width);
    Routine ReLoadBallon(std::string chat, ChatType type);
    Routine ChangeStyle(int id);
    Routine PlayAni();
    Routine HideLater();
    void ShowEmotionIcon(const std::string& emotionName);
    void ClearEmotionTex();

    Ref<Panel> m_Panel, m_ParentPanel;
    Ref<CharNameTag> m_nameTag;  // which it stays above
    SignOverHead m_place;
    Ref<TextureWidget> m_Tex;
    Ref<SceneObject> m_EmotionTex;
    std::unique_ptr<BalloonStyle> m_style;
    std::string m_Name;
    eSIZE m_size = eSIZE::W100_H38;
    size_t nowIndex = 0;  // the next frame of a style that moves
    int m_PrevBallonID = 1;
    Routine m_line, m_frames, m_hiding;
    bool m_isShadow = false;
    bool m_bAvtive = false;
    bool m_isSkip = false;
    bool m_isStart = false;
    bool m_nameTagIsFixed = false;
};

// One of a shopkeeper or a pet: a long text is drawn smaller, never cut.
class SpeechBalloon_ShopNpc : public SpeechBalloon {
    COMPONENT(SpeechBalloon_ShopNpc)
public:
    void SetChat(const std::string& chat, const std::string& name, ChatType type) override;
    bool IsBaloonLoading() const { return !IsLoadBaloon(); }
};
