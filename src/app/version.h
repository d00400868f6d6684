#pragma once

// Which build this is.
struct Version {
    static constexpr const char* m_Version = "K AQ 1115.20260109.3";  // as the player reads it
    static constexpr const char* NowVersion = "2016-12-29 17:00:00";  // what game servers are told
    static constexpr int BuildVersion = 1115;
    // Changes with each build that can't use what an earlier one has downloaded.
    static constexpr const char* ResourceVersion = "1115.1";
    static constexpr const char* LocalTablePath = "Assets/DataTable/";
    static constexpr const char* RootPath = "quaveram";  // the folder of all content on the content servers
};

// What ships inside the program under a fixed path.
struct PathDefine {
    static constexpr const char* TextTable = "DataTable/TextTable";
};
