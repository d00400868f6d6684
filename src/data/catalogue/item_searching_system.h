#pragma once
#include "platform/scene/component.h"

class ScreenText;

// A tool for developers: lists the items that use each of the texture files that a sheet names. Nothing in the game
// makes it; put it into a scene of your own.
class ItemSearchingSystem : public Component {
    COMPONENT(ItemSearchingSystem)
public:
    ItemSearchingSystem();
    ~ItemSearchingSystem() override;
    void OnCreate() override { ResetPath(); }
    void OnLateFrame() override;

    void Search();
    void ResetPath();
    // Adds the result to "itemNameList.txt" in the working folder: file, item and date with tabs between them.
    void SearchItemNames(const std::string& fileNameTable, const std::vector<std::string>& itemNameTables);

private:
    // In the data folder.
    std::string FileNameTable = "/DataTable/temp_uv.xml";
    std::vector<std::string> ItemNameTables = {"/DataTable/qva_itemtable.xml", "/DataTable/qva_itemtable_acc.xml",
                                               "/DataTable/qva_itemtable_set.xml"};
    std::string m_fileNameTable;
    std::vector<std::string> m_itemNameTables;
    std::unique_ptr<ScreenText> m_overlay;
};
