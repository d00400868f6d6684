#pragma once

// A data folder of its own: files and settings start empty and are gone afterwards. One lasts as long as the test
// program, so that no test touches the player's own; a test that needs a fresh start makes another.
class TempFolder {
public:
    TempFolder();
    ~TempFolder();
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;

    const std::string& Path() const { return m_path; }
    // A file beside the data folder, which is the subfolder "files".
    std::string File(const std::string& name) const { return m_path + "/" + name; }

private:
    std::string m_path;
    std::string m_outer;
};
