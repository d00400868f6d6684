#pragma once

class FileServer;

// Has the content servers offer screens of a test's own in place of the sample world's, or beside them: each by its
// bundle's name and its template.
void ServeScreens(FileServer& content, const std::vector<std::pair<std::string, std::string>>& screens);

// What ServerHabits can ask of them.
void ServeOldDigests(FileServer& content);
void ServeWithoutOurTexts(FileServer& content);
