#pragma once
#include "app/server_info.h"
#include "data/tables/ordered_map.h"
#include "platform/scene/scene_object.h"

class Grid;
class Label;
class NetScenario_ChangeServer;
class Panel;
class ScrollView;
class Sprite;
class Toggle;

// The game servers with their load, and the way from one to another. Quiz servers have a tab of their own.
class ServerList : public Component {
    COMPONENT(ServerList)
public:
    void OnCreate() override;
    void Close();
    void OnChange_Serenti();
    void OnChange_Orivel();

private:
    void SetServerList();
    Routine RefreshCounts();
    void ShowTab(size_t index);

    Ref<SceneObject> ServerItem;  // what each entry is copied from
    Ref<Grid> m_Category;
    std::vector<Ref<Toggle>> m_CategoryTaps;
    std::vector<Ref<Grid>> m_ViewGrid;
    Ref<ScrollView> m_Scroll;
    Ref<Panel> m_mainPanel;
};

class ServerItem : public Component {
    COMPONENT(ServerItem)
public:
    void OnCreate() override;
    void SetServer(std::shared_ptr<ServerInfo> info);
    void Refresh();
    void OnClick();

private:
    using Servers = OrderedMap<uint32_t, std::shared_ptr<ServerInfo>>;
    void LoadedServer(const Servers& servers);
    void ChangeServer();

    Ref<Label> m_UILabel;
    Ref<Sprite> m_Base, m_Count;
    std::shared_ptr<ServerInfo> m_ServerInfo;
    Ref<NetScenario_ChangeServer> m_Scenario;
};
