#pragma once
#include "platform/scene/component.h"

// Collects the notices of action items. One that comes again takes the first back.
class NetActionItem : public Component {
    COMPONENT(NetActionItem)
public:
    struct DataActionItem {
        uint32_t Uid = 0;
        int emitionID = 0;
        bool operator==(const DataActionItem&) const = default;
    };

    void OnCreate() override;
    const std::vector<DataActionItem>& GetRecvData() const { return list; }
    void Clear();

private:
    void Hear(uint32_t uid, int notice);

    std::vector<DataActionItem> list;
};
