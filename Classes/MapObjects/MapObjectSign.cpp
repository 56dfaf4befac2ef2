/*
 * Puts a chosen picture on a sign on the map. A message id enters through setSignId(), which
 * stores it on the object and looks up its picture name; setSignImage() hands that name to the
 * sign's layer and hides the sign node when the name is empty.
 */
#include "MapObjects/MapObjectSign.h"

#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "MapObjects/MapObject.h"
#include "engine/Player.h"

void MapObjectSign::setFlip(bool flipped)
{
    if (Player* player = Player::of(this))
        player->run(flipped ? "idle_r" : "idle");
}

void MapObjectSign::setSprite(const std::string& imageName)
{
    for (Picture* picture : {m_image.get(), m_secondImage.get()})
        if (picture && !imageName.empty())
            picture->showPicture(imageName);
}

void MapObject::setSignId(int signId)
{
    if (!m_object || !m_signNode)
        return;
    const SignInfo* sign = DataMgr::instance()->getSignObjectInfo(m_object->id);
    if (!sign || sign->images.empty())
        return;
    // An id below 1 means no choice: 0 becomes the id of the first listed message.
    m_object->signId = signId < 1 ? sign->images.front().first : signId;
    setSignImage(sign->getImageName(m_object->signId));
}

void MapObject::setSignImage(const std::string& imageName)
{
    if (!m_sign)
        return;
    m_sign->setSprite(imageName);
    if (m_signNode && imageName.empty())
        m_signNode->setVisible(false);
}
