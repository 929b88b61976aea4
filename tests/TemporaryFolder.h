/*
 * Makes a directory with a unique name in the system's temporary path and deletes it with its
 * contents when the object goes out of scope.
 */
#pragma once

#include <filesystem>
#include <stdlib.h>
#include <string>

// A new empty folder that goes with the test.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "halcyra-XXXXXX").string();
        // mkdtemp replaces the six X in place, so it needs the string's own writable buffer.
        m_path = mkdtemp(name.data());
    }
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(m_path, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::filesystem::path& Path() const { return m_path; }

private:
    std::filesystem::path m_path;
};
