#pragma once
#include "platform/scene/component.h"

// Listed words as a tree of their characters.
struct FilterList {
    std::map<char16_t, std::unique_ptr<FilterList>> m_NextStr;
    bool EndStr = false;

    void Add(std::string_view word);
    // Spaces in the text don't hide a word; letter case does.
    bool IsIn(std::string_view text) const;
};

// Finds words that nobody may write, and words that no name may hold. It stands beside the TextManager, which answers
// for it.
class Filtering : public Component {
    COMPONENT(Filtering)
public:
    void OnCreate() override;
    bool CheckFiltering(std::string_view text) const { return FilteringList.IsIn(text); }
    bool CheckCreate(std::string_view name) const { return CreateList.IsIn(name); }

private:
    FilterList FilteringList;
    FilterList CreateList;
};
