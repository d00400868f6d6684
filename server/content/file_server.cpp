/*
 * Serves files and given contents over HTTP, and can be told to answer badly. The door passes each
 * new connection to Greet, and its input then goes through TakeRequests and Answer to ReplyTo.
 * Answer notes the headers first, because ReplyTo reads the range from them. A trouble set by
 * Misbehave changes the status, the body or its timing, or holds the reply back. All this state
 * sits in FileServerCore, to which the callbacks keep plain pointers.
 */
#include "server/content/file_server.h"

#include <list>

#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "server/link/server_loop.h"

namespace {

// Kept apart so that HEAD can drop the body while the head still tells its length, and so that a
// large body can be moved into the connection.
struct HttpReply {
    std::string head, body;
};

// After a request that was met with silence, TakeRequests handles no more from this connection, so
// isIgnored stays set.
struct HttpVisit {
    std::shared_ptr<Connection> connection;
    bool isIgnored = false;
};

// For HeldRequests, which looks at all servers. They don't belong to this list: each server adds
// itself and takes itself out before its core goes.
std::vector<const FileServerCore*> s_fileServers;

std::string WithoutEscapes(std::string_view path) {
    std::string result;
    for (size_t i = 0; i < path.size(); ++i) {
        unsigned code = 0;
        // "%41" becomes "A", and its two digits are skipped. Where no hex digit follows, the
        // percent sign stays as it is.
        if (path[i] == '%' && i + 2 < path.size() && std::sscanf(path.data() + i + 1, "%2x", &code) == 1) i += 2;
        result += code ? char(code) : path[i];
    }
    return result;
}

HttpReply MakeReply(int status, std::string_view reason, std::string body, std::string_view headers = "") {
    // Each extra header must bring its own line end, since the last one here makes the empty line
    // that closes the head.
    std::string head =
        fmt::format("HTTP/1.1 {} {}\r\nContent-Length: {}\r\n{}\r\n", status, reason, body.size(), headers);
    return {std::move(head), std::move(body)};
}

}  // namespace

struct FileServerCore {
    std::string folder, address;
    std::optional<Door> door;
    // A list, because the input callbacks keep references to its elements, which must stay in
    // place while others come and go.
    std::list<HttpVisit> visits;
    std::map<std::string, std::string> contents;
    std::map<std::string, HttpTrouble> troubles;
    std::vector<std::string> requests;
    std::map<std::string, std::string> lastHeaders;

    void Greet(std::shared_ptr<Connection> connection);
    void TakeRequests(HttpVisit& visit);
    void Answer(HttpVisit& visit, const std::string& request);
    HttpReply ReplyTo(const std::string& path, const HttpTrouble& trouble) const;
    HttpTrouble TroubleFor(const std::string& path);
    std::optional<std::string> ContentOf(const std::string& path) const;
};

void FileServerCore::Greet(std::shared_ptr<Connection> connection) {
    // Ended connections are cleared away only here, when a new one comes.
    std::erase_if(visits, [](const HttpVisit& visit) { return !visit.connection->IsOpen(); });
    HttpVisit& visit = visits.emplace_back(connection);
    connection->onInput = [this, &visit] { TakeRequests(visit); };
}

void FileServerCore::TakeRequests(HttpVisit& visit) {
    constexpr std::string_view END = "\r\n\r\n";
    std::string& input = visit.connection->input;
    // Several requests may have arrived at once and are answered in turn. An unfinished one stays
    // in the input until the rest comes.
    for (size_t end; !visit.isIgnored && (end = input.find(END)) != input.npos; input.erase(0, end + END.size()))
        Answer(visit, input.substr(0, end + END.size()));
}

void FileServerCore::Answer(HttpVisit& visit, const std::string& request) {
    std::vector<std::string> lines = Text::Split(request, '\n');
    std::vector<std::string> words = Text::Split(lines[0], ' ');
    std::string method = words[0], path = words.size() > 1 ? words[1] : "/";
    // Noted as it came, with its query and escapes.
    requests.push_back(method + " " + path);
    lastHeaders.clear();
    for (size_t i = 1; i < lines.size(); ++i)
        if (size_t colon = lines[i].find(':'); colon != lines[i].npos)
            lastHeaders[Culture::ToLower(lines[i].substr(0, colon))] = Text::Trim(lines[i].substr(colon + 1));

    // The query is cut off before the escapes are undone, so an escaped question mark stays in the
    // path.
    path = WithoutEscapes(path.substr(0, path.find('?')));
    // This uses up one of the trouble's times, so it is called just once for a request.
    HttpTrouble trouble = TroubleFor(path);
    visit.isIgnored = trouble.isSilent;
    if (visit.isIgnored) return;
    HttpReply reply = ReplyTo(path, trouble);
    if (method == "HEAD") reply.body.clear();
    if (method != "GET" && method != "HEAD") reply = MakeReply(405, "Method Not Allowed", "");
    visit.connection->Send(std::move(reply.head));
    // Large files are served by the thousand in the tests, so nothing copies them.
    if (!trouble.isCutOff && trouble.seconds <= 0) return visit.connection->Send(std::move(reply.body));
    // The head has already promised the full length. Of 1001 bytes 500 go now, and the other 501
    // come later or, if cut off, not at all.
    size_t half = reply.body.size() / 2;
    visit.connection->Send(reply.body.substr(0, half));
    if (trouble.isCutOff) return visit.connection->CloseAfterSending();
    visit.connection->Send(reply.body.substr(half), trouble.seconds);
}

HttpReply FileServerCore::ReplyTo(const std::string& path, const HttpTrouble& trouble) const {
    if (!trouble.location.empty())
        return MakeReply(trouble.status ? trouble.status : 302, "Found", "", "Location: " + trouble.location + "\r\n");
    if (trouble.status) return MakeReply(trouble.status, "Trouble", "trouble");
    std::optional<std::string> content = ContentOf(path);
    if (!content) return MakeReply(404, "Not Found", "not found");
    auto range = lastHeaders.find("range");
    // "bytes=100-" sets only the first number, and the last stays at the end of the file. For
    // empty content the last wraps around, but 416 is answered before it is used.
    uint64_t first = 0, last = content->size() - 1;
    if (range == lastHeaders.end() || std::sscanf(range->second.c_str(), "bytes=%lu-%lu", &first, &last) < 1)
        return MakeReply(200, "OK", std::move(*content), "Accept-Ranges: bytes\r\n");
    if (first >= content->size()) return MakeReply(416, "Range Not Satisfiable", "");
    // "bytes=900-2000" of 1000 bytes gives the 100 from 900 to 999.
    last = std::min<uint64_t>(last, content->size() - 1);
    return MakeReply(206, "Partial Content", content->substr(first, last - first + 1),
                     fmt::format("Content-Range: bytes {}-{}/{}\r\n", first, last, content->size()));
}

HttpTrouble FileServerCore::TroubleFor(const std::string& path) {
    // The parts come in sorted order, so an empty one goes before the others as long as it has
    // times left.
    for (auto& [part, trouble] : troubles)
        if (path.find(part) != path.npos && trouble.times > 0) {
            --trouble.times;
            return trouble;
        }
    return {};
}

std::optional<std::string> FileServerCore::ContentOf(const std::string& path) const {
    auto content = contents.find(path);
    if (content != contents.end()) return content->second;
    // A path that can't be joined to the folder, or that is a folder itself, becomes a 404 in
    // ReplyTo.
    std::optional<std::string> file = Files::JoinInside(folder, path);
    if (!file || Files::IsFolder(*file)) return std::nullopt;
    return Files::Read(*file);
}

FileServer::FileServer(const std::string& folder, const std::string& address, uint16_t port)
    : m_core(std::make_unique<FileServerCore>()) {
    m_core->folder = folder;
    m_core->address = address;
    // The callback keeps this pointer, which holds because a FileServer can't be copied or moved.
    m_core->door.emplace(address, port, [this](std::shared_ptr<Connection> link, uint16_t) { m_core->Greet(link); });
    s_fileServers.push_back(m_core.get());
}

FileServer::~FileServer() {
    std::erase(s_fileServers, m_core.get());
    // Connections are shared and may live on, but their callbacks point into the core, so they are
    // ended before it goes.
    for (const HttpVisit& visit : m_core->visits) visit.connection->End();
}

uint16_t FileServer::Port() const {
    // With port 0 the system picks one, so the door is asked for the real number.
    return m_core->door->Port();
}

std::string FileServer::Url() const {
    return fmt::format("http://{}:{}", m_core->address, Port());
}

void FileServer::Serve(const std::string& path, const std::string& content) {
    m_core->contents[path] = content;
}

void FileServer::Misbehave(const std::string& pathPart, const HttpTrouble& trouble) {
    m_core->troubles[pathPart] = trouble;
}

void FileServer::Behave() {
    // Connections that are already ignored stay so.
    m_core->troubles.clear();
}

std::vector<std::string> FileServer::Requests() const {
    return m_core->requests;
}

std::map<std::string, std::string> FileServer::LastHeaders() const {
    return m_core->lastHeaders;
}

// Counts open connections that get no reply, or that have something left to send but aren't
// sending it now, such as a second half that waits for its time.
size_t FileServer::HeldRequests() {
    size_t count = 0;
    for (const FileServerCore* server : s_fileServers)
        for (const auto& [connection, isIgnored] : server->visits)
            count += connection->IsOpen() && (isIgnored || !connection->HasNothingToSend()) && !connection->IsSending();
    return count;
}
