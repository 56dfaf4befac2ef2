// The face of a sign decoration: the part of its UI file that shows the picture which the player has chosen.
#pragma once

#include "Engine.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class MapObjectSign : public Layer
{
public:
    void setFlip(bool flipped);
    /// A picture that cannot be loaded leaves the old one.
    void setSprite(const std::string& imageName);

private:
    Named<Picture> m_image{this, "sign_image", kOptional};
    Named<Picture> m_secondImage{this, "sign_image_1", kOptional};
};
