#pragma once
#include "platform/scene/component.h"

struct TitleInfo;

// The table of the titles that title matches hand out.
class TitleManager : public Component {
    COMPONENT(TitleManager)
public:
    static Ref<TitleManager> Inst() { return m_Inst; }
    void OnStart() override { m_Inst = this; }

    static std::shared_ptr<TitleInfo> GetTitleInfo(int id);
    static std::shared_ptr<TitleInfo> GetRandom(bool isGood);  // for the spinning display; none without such a title
    static void UpdateTitle();                                 // fetches the player's titles again

    // A player's three titles make one phrase: each word begins with its colour, and only the last has its closing
    // form. None for a place without a known title, and for all of them while the first place is empty.
    using Words = std::array<std::optional<std::string>, 3>;
    static Words Compose(int id1, int id2, int id3);

private:
    static Ref<TitleManager> m_Inst;
};
