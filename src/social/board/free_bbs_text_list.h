#pragma once
#include "core/widgets/custom_wrap.h"

class Button;
class Label;
struct FreeBBSTextData;

// The board's posts in the order of their coming, and at the end a button that asks for more.
class FreeBBSTextList : public CustomWrap {
    COMPONENT(FreeBBSTextList)
public:
    using Post = std::shared_ptr<FreeBBSTextData>;

    void Put(const FreeBBSTextData& data);  // a known one keeps its place
    void Remove(uint64_t textUID);
    void StartAnew() { m_isOutdated = true; }  // the next post begins a new list
    uint64_t AskForMore();  // gives the last post, or 0; the button for more goes until there are more

    void SelectTextSlot(Post post);
    const Post& Selected() const { return m_selected; }
    void Refresh();
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

private:
    std::vector<Post> m_posts;
    Post m_selected;
    bool m_isOutdated = false;
    bool m_mayHaveMore = false;
};

class FreeBBSTextSlot : public Component {
    COMPONENT(FreeBBSTextSlot)
public:
    void Init(FreeBBSTextList::Post post, bool isSelected);
    void SetMoreButton();
    void SetOff();

    void SelectSlot();
    void SelectPreview();
    void SelectLike();

    static std::string ShownTitle(const FreeBBSTextData& post);
    static std::string ShownLikes(const FreeBBSTextData& post);
    static std::string ShownTime(const std::string& writtenDay);

private:
    void Show(bool isPost, const char* sprite, const char* pressedSprite);

    Ref<Button> BaseSprite;
    Ref<SceneObject> m_post;  // all that the button for more lacks
    Ref<Label> WrittenNumberLabel, WriterNameLabel, WrittenTimeLabel, TitleLabel, LikeCountLabel;
    FreeBBSTextList::Post m_data;
};
