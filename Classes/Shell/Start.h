// The start screen: the player chooses with whom to sign in, or just starts when the platform still knows
// him. Whatever ends a session leads back here, and a message says why.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <string>

class Start : public Layer
{
public:
    /// An empty scene when its UI file is broken.
    static Ref<Scene> scene(const std::string& message);

    /// Shows the buttons that help the player on, by what the platform knows of him now.
    void offerLogin();
    /// Signs in, and keeps touches away meanwhile.
    void doStart();
    void hidePacketLoading();
    void shutDown();

    void onEnter() override;
    void onKeyReleased(Key key) override;

private:
    void onUILoaded() override;
    void onStart();
    void onGoogleLogin();
    void onFaceBookLogin();
    void onPelzoLogin();
    void onAppleLogin();
    void onGuestLogin();
    void showMessage();

    Named<Picture> m_bg{this, "bg"};
    Named<Picture> m_flower{this, "flower"};
    std::string m_message;
};
