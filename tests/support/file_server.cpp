/*
 * Serves a folder and fixed texts over HTTP, and misbehaves on request. The core accepts sockets
 * and gives each to a FileConnection, which reads a request, records it, looks for a trouble and
 * then for content, replies, and reads the next one. Requests, contents and troubles belong to the
 * server's thread, so the public methods reach them through ServerThread::Run; the work given to
 * it refers to locals of the caller and must be done before Run returns. Pending handlers hold
 * shared pointers, which keep the core and the connection alive for as long as they wait.
 */
#include "support/file_server.h"

#include <asio.hpp>

#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "support/server_thread.h"

struct FileServerCore : std::enable_shared_from_this<FileServerCore> {
    std::string folder, address;
    std::unique_ptr<asio::ip::tcp::acceptor> acceptor;
    // The open connections, so that the server can close them at its end; each takes its own
    // socket out when it is destroyed.
    std::set<std::shared_ptr<asio::ip::tcp::socket>> sockets;
    std::map<std::string, std::string> contents;
    std::map<std::string, HttpTrouble> troubles;
    std::vector<std::string> requests;
    std::map<std::string, std::string> lastHeaders;
    // Set before the sockets are closed, so that handlers which still run afterwards start nothing
    // new.
    bool isOver = false;

    void Accept();
    HttpTrouble TroubleFor(const std::string& path);
    std::optional<std::string> ContentOf(const std::string& path) const;
};

namespace {

std::string WithoutEscapes(std::string_view path) {
    std::string result;
    for (size_t i = 0; i < path.size(); ++i) {
        unsigned code = 0;
        // "a%20b" becomes "a b". A '%' without two characters behind it, or with no hex digit
        // next, is kept as it stands.
        if (path[i] == '%' && i + 2 < path.size() && std::sscanf(path.data() + i + 1, "%2x", &code) == 1) i += 2;
        result += code ? char(code) : path[i];
    }
    return result;
}

struct HttpReply {
    std::string head, body;
};

struct FileConnection : std::enable_shared_from_this<FileConnection> {
    FileConnection(std::shared_ptr<FileServerCore> server, std::shared_ptr<asio::ip::tcp::socket> connection)
        : core(std::move(server)), socket(std::move(connection)) {}
    ~FileConnection() { core->sockets.erase(socket); }

    // The connection lives as long as something waits for it.
    void ReadRequest() {
        // The read may fetch more than one request. Only the part up to the blank line is taken
        // out of the input; the rest stays for the next call.
        asio::async_read_until(*socket, asio::dynamic_buffer(input), "\r\n\r\n",
                               [self = shared_from_this()](std::error_code error, size_t length) {
                                   // Returning without a new read drops the last pointer to the
                                   // connection, which ends it.
                                   if (error || self->core->isOver) return;
                                   std::string request = self->input.substr(0, length);
                                   self->input.erase(0, length);
                                   self->Answer(request);
                               });
    }

    void Answer(const std::string& request) {
        std::vector<std::string> lines = Text::Split(request, '\n');
        std::vector<std::string> words = Text::Split(lines[0], ' ');
        std::string method = words[0], path = words.size() > 1 ? words[1] : "/";
        // Recorded as it came, with query and escapes, whereas troubles and contents are looked up
        // by the decoded path without its query.
        core->requests.push_back(method + " " + path);
        // The headers are those of the latest request alone, whichever connection it came by.
        // Their names are kept in lower case, so that ReplyTo finds "range" however the client
        // writes it.
        core->lastHeaders.clear();
        for (size_t i = 1; i < lines.size(); ++i)
            if (size_t colon = lines[i].find(':'); colon != lines[i].npos)
                core->lastHeaders[Culture::ToLower(lines[i].substr(0, colon))] = Text::Trim(lines[i].substr(colon + 1));

        path = WithoutEscapes(path.substr(0, path.find('?')));
        HttpTrouble trouble = core->TroubleFor(path);
        if (trouble.isSilent) return WaitForEnd();
        HttpReply reply = ReplyTo(path, trouble);
        // The head is already made, so it still gives the length that a GET would have.
        if (method == "HEAD") reply.body.clear();
        if (method != "GET" && method != "HEAD") reply = Reply(405, "Method Not Allowed", "");
        // A body of 10 bytes goes out as 5 when there is a cut or a delay. After a cut nothing
        // follows and the connection closes, although the head promised 10; after a delay the
        // other 5 are sent and the next request is read.
        size_t half = trouble.isCutOff || trouble.seconds > 0 ? reply.body.size() / 2 : reply.body.size();
        std::string rest = reply.body.substr(half);
        Write(reply.head + reply.body.substr(0, half), [self = shared_from_this(), trouble, rest] {
            if (trouble.isCutOff) return;
            if (trouble.seconds <= 0) return self->ReadRequest();
            ServerThread::After(trouble.seconds, [self, rest] { self->Write(rest, [self] { self->ReadRequest(); }); });
        });
    }

    // A redirect goes before a plain status, and both before the content, so a trouble also works
    // for a path that does not exist.
    HttpReply ReplyTo(const std::string& path, const HttpTrouble& trouble) const {
        if (!trouble.location.empty())
            return Reply(trouble.status ? trouble.status : 302, "Found", "", "Location: " + trouble.location + "\r\n");
        if (trouble.status) return Reply(trouble.status, "Trouble", "trouble");
        std::optional<std::string> content = core->ContentOf(path);
        if (!content) return Reply(404, "Not Found", "not found");
        auto range = core->lastHeaders.find("range");
        uint64_t first = 0, last = content->size() - 1;
        // "bytes=100-" fills in only the first number and leaves the last at the end of the
        // content. Of 150 bytes, "bytes=100-199" gives the 50 from 100 to 149.
        if (range == core->lastHeaders.end() || std::sscanf(range->second.c_str(), "bytes=%lu-%lu", &first, &last) < 1)
            return Reply(200, "OK", *content, "Accept-Ranges: bytes\r\n");
        // Empty content ends here for any range that was read, since even 0 is not below its size.
        if (first >= content->size()) return Reply(416, "Range Not Satisfiable", "");
        last = std::min<uint64_t>(last, content->size() - 1);
        return Reply(206, "Partial Content", content->substr(first, last - first + 1),
                     fmt::format("Content-Range: bytes {}-{}/{}\r\n", first, last, content->size()));
    }

    static HttpReply Reply(int status, std::string_view reason, std::string body, std::string_view headers = "") {
        std::string head =
            fmt::format("HTTP/1.1 {} {}\r\nContent-Length: {}\r\n{}\r\n", status, reason, body.size(), headers);
        return {std::move(head), std::move(body)};
    }

    void Write(std::string text, std::function<void()> next) {
        // The bytes must outlive this call until the write is done, so the handler shares their
        // ownership.
        auto data = std::make_shared<std::string>(std::move(text));
        asio::async_write(*socket, asio::buffer(*data),
                          [self = shared_from_this(), data, next = std::move(next)](std::error_code error, size_t) {
                              if (!error && !self->core->isOver) next();
                          });
    }

    void WaitForEnd() {
        // Nothing is done with what arrives. The read only keeps the connection open without an
        // answer, until either side closes it.
        asio::async_read(*socket, asio::dynamic_buffer(input), [self = shared_from_this()](std::error_code, size_t) {});
    }

    std::shared_ptr<FileServerCore> core;
    std::shared_ptr<asio::ip::tcp::socket> socket;
    std::string input;
};

}  // namespace

void FileServerCore::Accept() {
    acceptor->async_accept([self = shared_from_this()](std::error_code error, asio::ip::tcp::socket socket) {
        // Closing the acceptor ends the loop here; after another error it goes on accepting.
        if (self->isOver || error == asio::error::operation_aborted) return;
        if (!error) {
            auto connection = std::make_shared<asio::ip::tcp::socket>(std::move(socket));
            self->sockets.insert(connection);
            std::make_shared<FileConnection>(self, connection)->ReadRequest();
        }
        self->Accept();
    });
}

HttpTrouble FileServerCore::TroubleFor(const std::string& path) {
    // Taken by reference, so that the count goes down in the map itself: with times = 2, two
    // matching requests get the trouble and the third is served normally. If several parts match,
    // the first in alphabetical order that has any times left wins.
    for (auto& [part, trouble] : troubles)
        if (path.find(part) != path.npos && trouble.times > 0) {
            --trouble.times;
            return trouble;
        }
    return {};
}

std::optional<std::string> FileServerCore::ContentOf(const std::string& path) const {
    // A text given to Serve hides a file of the same path. A folder, or a path that JoinInside
    // refuses, yields nothing and becomes a 404.
    auto content = contents.find(path);
    if (content != contents.end()) return content->second;
    std::optional<std::string> file = Files::JoinInside(folder, path);
    if (!file || Files::IsFolder(*file)) return std::nullopt;
    return Files::Read(*file);
}

FileServer::FileServer(const std::string& folder, const std::string& address, uint16_t port)
    : m_core(std::make_shared<FileServerCore>()) {
    m_core->folder = folder;
    m_core->address = address;
    // Port 0 lets the system choose a free one, which is why Port asks the acceptor. The last
    // argument lets an address be bound again soon after an earlier server used it.
    ServerThread::Run([&] {
        asio::ip::tcp::endpoint place(asio::ip::make_address(address), port);
        m_core->acceptor = std::make_unique<asio::ip::tcp::acceptor>(ServerThread::Context(), place, true);
        m_core->Accept();
    });
}

FileServer::~FileServer() {
    ServerThread::Run([&] {
        m_core->isOver = true;
        m_core->acceptor->close();
        // Closing makes the waiting handlers fail later, not inside this loop, so no connection
        // removes itself from the set while it is being walked.
        for (const auto& socket : m_core->sockets) socket->close();
    });
}

uint16_t FileServer::Port() const {
    return m_core->acceptor->local_endpoint().port();
}
std::string FileServer::Url() const {
    return fmt::format("http://{}:{}", m_core->address, Port());
}

void FileServer::Serve(const std::string& path, const std::string& content) {
    ServerThread::Run([&] { m_core->contents[path] = content; });
}

// A second trouble for the same part replaces the first, along with what was left of its count.
void FileServer::Misbehave(const std::string& pathPart, const HttpTrouble& trouble) {
    ServerThread::Run([&] { m_core->troubles[pathPart] = trouble; });
}

void FileServer::Behave() {
    ServerThread::Run([&] { m_core->troubles.clear(); });
}

std::vector<std::string> FileServer::Requests() const {
    std::vector<std::string> requests;
    ServerThread::Run([&] { requests = m_core->requests; });
    return requests;
}

std::map<std::string, std::string> FileServer::LastHeaders() const {
    std::map<std::string, std::string> headers;
    ServerThread::Run([&] { headers = m_core->lastHeaders; });
    return headers;
}
