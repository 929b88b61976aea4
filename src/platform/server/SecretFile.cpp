/*
 * Keeps small secrets as files in the data folder, readable by their owner only. Write replaces a
 * file by deleting it and making a new one, and tells failure by its result.
 */
#include "platform/server/SecretFile.h"

#include "engine/base/Log.h"
#include "engine/store/Files.h"

#include <fcntl.h>
#include <unistd.h>

using engine::Files::DataFolder;

namespace platform {

std::optional<std::string> SecretFile::Read(const std::string& name) {
    const engine::Files::Path file = DataFolder() / name;
    // Moving the folder aside frees the name, so that a later Write can succeed.
    if (std::filesystem::is_directory(file)) {
        engine::Log::Error("A folder lies where a file belongs. It is now " +
                           engine::Files::SetAside(file).string());
        return std::nullopt;
    }
    return engine::Files::ReadIfThere(file);
}

void SecretFile::Delete(const std::string& name) {
    engine::Files::Delete(DataFolder() / name);
}

bool SecretFile::Write(const std::string& name, const std::string& secret) {
    Delete(name); // one that others could read would stay so
    // The rights count only for a file made by this call, so O_EXCL fails if the name is taken
    // again.
    const int handle = open((DataFolder() / name).c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    const bool isWritten =
        handle >= 0 && write(handle, secret.data(), secret.size()) == ssize_t(secret.size());
    if (handle >= 0) fsync(handle), close(handle);
    if (!isWritten) engine::Log::Error("The file " + name + " can't be written");
    return isWritten;
}

} // namespace platform
