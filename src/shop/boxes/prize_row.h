#pragma once
#include "platform/scene/routine.h"
#include "platform/scene/scene_object.h"

class DrawPrizeView;
struct BoxItemInfo;

// All that was in a package, side by side. Each thing rises into its place when its turn comes.
class PrizeRow : public Component {
    COMPONENT(PrizeRow)
public:
    void Fill(const std::vector<std::shared_ptr<BoxItemInfo>>& contents);  // out of sight
    size_t Size() const { return m_icons.size(); }
    Routine Raise(size_t icon);
    void ShowAll();
    void Clear();

private:
    void Place(size_t icon, float y, float alpha);

    Ref<DrawPrizeView> IconBase;  // to copy
    std::vector<Ref<DrawPrizeView>> m_icons;
};
