#pragma once

// What is wrong with the replies for some addresses.
struct HttpTrouble {
    int status = 0;  // this status in place of the file; with a location, a redirection
    std::string location;
    bool isCutOff = false;  // the connection ends in the middle of the body
    bool isSilent = false;  // no reply at all
    double seconds = 0;     // the reply's second half comes so much later
    int times = 1'000'000;  // for so many requests; later ones are answered well
};

struct FileServerCore;

// An HTTP server on this computer that serves a folder: GET and HEAD, with ranges and kept connections.
class FileServer {
public:
    explicit FileServer(const std::string& folder, const std::string& address = "127.0.0.1", uint16_t port = 0);
    ~FileServer();
    FileServer(const FileServer&) = delete;
    FileServer& operator=(const FileServer&) = delete;

    uint16_t Port() const;
    // "http://127.0.0.1:1234", without a slash at the end.
    std::string Url() const;

    // A reply that stands in no file; it goes before one. The path starts with a slash.
    void Serve(const std::string& path, const std::string& content);
    // For every request whose path contains this part; an empty part means all. The last call for a part counts.
    void Misbehave(const std::string& pathPart, const HttpTrouble& trouble);
    void Behave();

    // "GET /list.bytes" for each request so far, and the headers of the last one in lower case.
    std::vector<std::string> Requests() const;
    std::map<std::string, std::string> LastHeaders() const;

    // Of all file servers: the requests that have got all that they will get until more time has passed.
    static size_t HeldRequests();

private:
    std::unique_ptr<FileServerCore> m_core;
};
