#pragma once
#include "platform/ui/text_list.h"

class Widget;

// A conversation on a pale ground. It understands the marks of ChatLines, and lays a dark band under the rows whose
// colour is pale too. Its label has its pivot at the bottom left.
class ChatTextList : public TextList {
    COMPONENT(ChatTextList)
public:
    void Add(const std::string& line) override;
    void SetLines(const std::vector<std::string>& lines);

protected:
    std::string Row(const Paragraph& paragraph, const std::string& line) const override;
    void OnShown(std::span<const Paragraph* const> rows) override;

private:
    static Paragraph Read(std::string_view line);
    Widget& Band(size_t index);

    Ref<Widget> m_band;  // beside the label, inactive: the model for all
    std::vector<Ref<Widget>> m_bands;
};
