/*
 * Fills a table of texts by ID from a built-in sheet; Init has to run before GetText can find
 * them.
 */
#include "lobby/login/login_text.h"

#include "data/xml/sheet.h"
#include "platform/device/files.h"

REFLECT(LoginText, Component)

constinit Ref<LoginText> LoginText::m_Inst;

void LoginText::Init() {
    m_Inst = this;
    std::optional<std::string> xml = Files::ReadBuiltin("DataTable/LoginText.xml");
    if (!xml) throw Error("the log-in texts are missing");
    std::unordered_map<int, std::string> texts;
    for (SheetRow row : Sheet(*xml)) row.Add(texts, row.Get<int>("ID"), ChangeSpecial(row.Text("Str")));
    // Swapped in after the whole sheet is read, so a throw on the way keeps the former table.
    m_TextTable = std::move(texts);
}

std::string LoginText::GetText(LoginTextEnum id) {
    auto found = m_TextTable.find(int(id));
    return found != m_TextTable.end() ? found->second : "알수없는 문자";
}
