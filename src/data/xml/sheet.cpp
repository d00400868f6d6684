/*
 * Reads and writes XML sheets, in which a root element holds rows and a row holds named cells, on
 * top of pugixml. A Sheet owns the document; iterators and rows are plain pointers into it and
 * mustn't outlive it. The same Cell calls serve both directions: a row from an iterator parses
 * cells into the given values, a row from AddRow appends the values as cells. Bad input ends in a
 * SheetError.
 */
#include "data/xml/sheet.h"

#include <pugixml.hpp>
#include <sstream>

#include "platform/device/culture.h"

namespace {

// Entities are resolved here and not by the library, which would let unknown ones pass as text.
void AppendResolved(std::string& text, std::string_view raw) {
    static constexpr std::pair<std::string_view, char> Entities[] = {
        {"amp", '&'}, {"lt", '<'}, {"gt", '>'}, {"quot", '"'}, {"apos", '\''}};
    while (true) {
        size_t start = raw.find('&');
        text += raw.substr(0, start);
        if (start == std::string_view::npos) return;
        size_t end = raw.find(';', start);
        // A '&' without a ';' gives an empty name, which matches no entity and throws below, so
        // remove_prefix at the end never sees npos.
        std::string_view name = end == std::string_view::npos ? "" : raw.substr(start + 1, end - start - 1);
        auto entity = std::ranges::find(Entities, name, &std::pair<std::string_view, char>::first);
        if (entity != std::end(Entities)) {
            text += entity->second;
        } else {
            bool isHex = name.starts_with("#x");
            char* rest = nullptr;
            std::string digits(name.substr(std::min<size_t>(name.size(), isHex ? 2 : 1)));
            unsigned long character = digits.empty() ? 0 : std::strtoul(digits.c_str(), &rest, isHex ? 16 : 10);
            // The order matters: with no digits, character is 0 and the test stops before rest,
            // still null then, is read. "&#x41;" and "&#65;" both give 65, an 'A'. The check of
            // the first digit refuses the sign or space that strtoul would skip.
            if (!name.starts_with('#') || !character || *rest || character > 0x10FFFF || !isxdigit(digits[0]))
                throw SheetError(fmt::format("unknown entity at '{}'", raw.substr(start, 20)));
            Text::Append(text, char32_t(character));
        }
        raw.remove_prefix(end + 1);
    }
}

// All text inside an element, that of elements in it included.
std::string TextOf(pugi::xml_node element) {
    std::string text;
    // Walks the tree without recursion: down to the first child, else to the next sibling, else up
    // until a parent has one. Climbing stops at element itself, so text of the following cell
    // isn't taken. "x<b>y</b>z" gives "xyz"; CDATA goes in as it is, without resolving entities.
    for (pugi::xml_node node = element.first_child(); node;) {
        if (node.type() == pugi::node_pcdata) AppendResolved(text, node.value());
        if (node.type() == pugi::node_cdata) text += node.value();
        pugi::xml_node next = node.first_child();
        while (!next && node != element) {
            next = node.next_sibling();
            node = node.parent();
        }
        node = next;
    }
    return text;
}

// The first cell of that name wins; without one the result is an empty node, which tests false.
pugi::xml_node FindCell(pugi::xml_node row, std::string_view name) {
    for (pugi::xml_node cell : row.children())
        if (name == cell.name()) return cell;
    return {};
}

}  // namespace

// ---- A row

bool SheetRow::Has(std::string_view cell) const {
    return bool(FindCell(pugi::xml_node(m_node), cell));
}

std::string SheetRow::Text(std::string_view cell) const {
    pugi::xml_node element = FindCell(pugi::xml_node(m_node), cell);
    // A missing cell is an error, an empty one gives an empty text. Has tells the two apart.
    if (!element) Fail(fmt::format("has no cell '{}'", cell));
    return TextOf(element);
}

// Doesn't return. what completes the sentence: "is no element" becomes "LevelTable: row 3 is no
// element".
void SheetRow::Fail(std::string_view what) const {
    pugi::xml_node sheet = pugi::xml_node(m_node).parent();
    throw SheetError(fmt::format("{}: row {} {}", sheet.name(), m_number, what));
}

void SheetRow::FailCell(std::string_view cell, std::string_view text, const char* wanted) const {
    Fail(fmt::format("has '{}' in the cell '{}' instead of {}", text, cell, wanted));
}

void SheetRow::Write(std::string_view cell, const std::string& text) {
    // The empty text is a node too: its element gets a start and an end tag.
    pugi::xml_node(m_node)
        .append_child(std::string(cell).c_str())
        .append_child(pugi::node_pcdata)
        .set_value(text.c_str());
}

template <class T>
void SheetRow::Value(std::string_view cell, T& value, std::optional<T> (*parse)(std::string_view), const char* wanted) {
    // In writing mode value is only the source. In reading mode it is set after parsing has
    // succeeded, so a failure leaves it as it was.
    if (m_isWriting) return Write(cell, fmt::format("{}", value));
    std::string text = Text(cell);
    std::optional<T> parsed = parse(text);
    if (!parsed) FailCell(cell, text, wanted);
    value = *parsed;
}
void SheetRow::Cell(std::string_view cell, int& value) {
    Value(cell, value, &Culture::ParseInt, "a whole number");
}
void SheetRow::Cell(std::string_view cell, uint32_t& value) {
    Value(cell, value, &Culture::ParseUInt, "a whole number without a sign");
}
void SheetRow::Cell(std::string_view cell, uint8_t& value) {
    Value(cell, value, &Culture::ParseByte, "a whole number from 0 to 255");
}
void SheetRow::Cell(std::string_view cell, float& value) {
    Value(cell, value, &Culture::ParseFloat, "a number");
}
void SheetRow::Cell(std::string_view cell, bool& value) {
    Value(cell, value, &Culture::ParseBool, "true or false");
}
void SheetRow::Cell(std::string_view cell, std::string& value) {
    if (m_isWriting) return Write(cell, value);
    value = Text(cell);
}

void SheetRow::Cell(std::string_view cell, SharedText& value) {
    if (m_isWriting) return Write(cell, value);
    value = Text(cell);
}

void SheetRow::Cell(std::string_view cell, std::vector<int>& value) {
    if (m_isWriting) return Write(cell, fmt::format("{}", fmt::join(value, ",")));
    // npos asks for as many numbers as the cell has.
    value = Integers(cell, std::string::npos);
}

std::vector<int> SheetRow::Integers(std::string_view cell, size_t count, char separator) const {
    std::vector<int> numbers;
    std::string text = Text(cell);
    for (const std::string& part : Text::Split(text, separator)) {
        // Parts beyond count are ignored, even if they aren't numbers: "1,2,x" split at commas
        // gives 1 and 2 for a count of 2, while a count of 3 fails.
        if (numbers.size() == count) return numbers;
        std::optional<int> number = Culture::ParseInt(part);
        if (!number) FailCell(cell, text, "whole numbers");
        numbers.push_back(*number);
    }
    if (count != std::string::npos && numbers.size() < count) FailCell(cell, text, "enough numbers");
    return numbers;
}

std::vector<float> SheetRow::Numbers(std::string_view cell, size_t count, char separator) const {
    std::vector<float> numbers;
    std::string text = Text(cell);
    for (const std::string& part : Text::Split(text, separator)) {
        if (numbers.size() == count) return numbers;
        std::optional<float> number = Culture::ParseFloat(part);
        if (!number) FailCell(cell, text, "numbers");
        numbers.push_back(*number);
    }
    // Unlike in Integers there is no open-ended count here: npos would make this fail whatever the
    // cell holds.
    if (numbers.size() < count) FailCell(cell, text, "enough numbers");
    return numbers;
}

// ---- A sheet

Sheet::Sheet() : m_document(std::make_unique<pugi::xml_document>()) {
    m_sheet = m_document->append_child(DefaultName).internal_object();
}

Sheet::Sheet(std::string_view xml, const std::string& name) : m_document(std::make_unique<pugi::xml_document>()) {
    // Everything at the top level is kept, so that what doesn't belong there can be refused. A document type is among
    // it: it could define entities.
    constexpr unsigned options = pugi::parse_cdata | pugi::parse_eol | pugi::parse_comments | pugi::parse_pi |
                                 pugi::parse_doctype | pugi::parse_fragment | pugi::parse_ws_pcdata_single;
    // The options lack parse_escapes, which leaves entities for AppendResolved. The text is
    // copied, so xml needn't outlive this call.
    pugi::xml_parse_result result = m_document->load_buffer(xml.data(), xml.size(), options);
    if (!result) {
        size_t place = std::min(size_t(result.offset), xml.size());
        throw SheetError(fmt::format("{}: line {}: {}", name, 1 + std::ranges::count(xml.substr(0, place), '\n'),
                                     result.description()));
    }
    for (pugi::xml_node node : *m_document) {
        // The first element becomes the sheet; a second one falls to the other branch and throws.
        if (node.type() == pugi::node_element && !m_sheet)
            m_sheet = node.internal_object();
        else if (node.type() != pugi::node_comment && node.type() != pugi::node_pi)
            throw SheetError(fmt::format("{}: more than a sheet, or a document type", name));
    }
    // An empty text parses as a fragment and reaches this with no sheet.
    if (!m_sheet || name != pugi::xml_node(m_sheet).name())
        throw SheetError(fmt::format("{}: holds '{}' instead", name, pugi::xml_node(m_sheet).name()));
}

// Defined here, where pugixml.hpp makes xml_document complete, as unique_ptr needs to delete it.
Sheet::~Sheet() = default;

Sheet::Iterator Sheet::begin() const {
    pugi::xml_node first = pugi::xml_node(m_sheet).first_child();
    // White space counts as content only inside of a cell.
    if (first.type() == pugi::node_pcdata && Text::Trim(first.value()).empty()) first = first.next_sibling();
    return Iterator(first.internal_object());
}

SheetRow Sheet::Iterator::operator*() const {
    SheetRow row(m_node, m_number, false);
    // Comments are kept by the parser, so one between two rows is refused here too.
    if (pugi::xml_node(m_node).type() != pugi::node_element) row.Fail("is no element");
    return row;
}

Sheet::Iterator& Sheet::Iterator::operator++() {
    m_node = pugi::xml_node(m_node).next_sibling().internal_object();
    ++m_number;
    return *this;
}

SheetRow Sheet::Last() const {
    Iterator last = begin();
    if (!(last != end())) throw SheetError(fmt::format("{}: has no rows", pugi::xml_node(m_sheet).name()));
    // Moving on doesn't check the nodes; only the last one has to be an element.
    for (Iterator next = last; next != end(); ++next) last = next;
    return *last;
}

SheetRow Sheet::AddRow(const char* name) {
    return SheetRow(pugi::xml_node(m_sheet).append_child(name).internal_object(), 0, true);
}

std::string Sheet::ToText() const {
    std::ostringstream text;
    m_document->save(text, "  ", pugi::format_indent | pugi::format_no_declaration, pugi::encoding_utf8);
    return text.str();
}
