/*
 * Writes a text file line by line; failures to open or write throw, while a failed close is only
 * logged.
 */
#include "framework/infra/LocalFileWriter.h"

#include "engine/store/Files.h"
#include "framework/logging/Logger.h"

namespace game {
namespace {
Logger& s_logger = Logger::Factory::Create<LocalFileWriter>();
}

LocalFileWriter::LocalFileWriter(const std::filesystem::path& fileName)
    : m_fileName(fileName), m_writer(fileName) {
    if (!m_writer) throw engine::FileError("can't write " + fileName.string());
}

void LocalFileWriter::WriteLine(std::string_view text) {
    // std::endl also flushes, so a write error can show in the check below rather than at some
    // later line.
    m_writer << text << std::endl;
    if (!m_writer) throw engine::FileError("can't write " + m_fileName.string());
}

void LocalFileWriter::Close() {
    m_writer.close();
    if (!m_writer) s_logger.Error("unable to close file: {0}", m_fileName.string());
}

} // namespace game
