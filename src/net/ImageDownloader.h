#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "engine/draw/gpu/Texture.h"
#include "engine/object/Task.h"

#include <string>

namespace game {

// Pictures that the server names by their address. Each is fetched once, and stays in the data folder until
// it wasn't used for four days.
class ImageDownloader {
public:
    static ImageDownloader& Instance();

    // Null when it can't be had; asking again tries anew.
    engine::Promise<engine::TexturePtr> GetImage(const std::string& url);
    void RemoveFromCache(const std::string& url); // gives its memory back; the file stays

private:
    ImageDownloader();
    engine::Task<engine::TexturePtr> Fetch(std::string name);
    void NoteUse(const std::string& url);

    // Also those that are on their way.
    engine::OrderedMap<std::string, engine::Promise<engine::TexturePtr>> m_pictures;
    engine::OrderedMap<std::string, engine::DateTime> m_lastUsages; // UTC
};

} // namespace game
