#pragma once
#include "core/widgets/custom_wrap.h"

class Label;
class MoveLabel;
class Sprite;

// What one row shows, by the names of its parts. Those that aren't named are empty.
struct RankingLine {
    using Values = std::vector<std::pair<std::string_view, std::string>>;

    uint32_t id = 0;  // of the player, the fam, the couple or the song
    Values texts, sprites;
    bool isTouchable = true;
    bool isEntry = true;  // else a title or a button, without what all entries show alike
};

// A row of any list of the ranking window. Its template says which parts it has.
class RankingSlot : public Component {
    COMPONENT(RankingSlot)
public:
    void SetInfo(const RankingLine& line, bool hasFocus);
    void OnClick();

private:
    std::vector<Ref<Label>> m_texts;
    std::vector<Ref<Sprite>> m_sprites;
    Ref<MoveLabel> m_title;    // in a list of songs
    Ref<SceneObject> m_fixed;  // what all entries show alike
    Ref<Sprite> m_FocusSprite;
    uint32_t m_id = 0;
};

// A list of the ranking window. A few rows show whatever part of it is in view.
class RankingListWrap : public CustomWrap {
    COMPONENT(RankingListWrap)
public:
    using Lines = std::vector<RankingLine>;

    void SetLines(Lines lines);      // and shows the first ones
    void ChangeLines(Lines lines);   // the view stays
    void SetLine(RankingLine line);  // in place of the one with its id
    const Lines& GetLines() const { return m_lines; }
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

    void Focus(uint32_t id);      // 0 for none
    void ScrollTo(size_t index);  // the line comes into view, if it isn't
    bool IsScrolled();            // its beginning is out of view
    Callback<void(uint32_t id)> Clicked;

private:
    void Measure();

    Lines m_lines;
    uint32_t m_focus = 0;
};
