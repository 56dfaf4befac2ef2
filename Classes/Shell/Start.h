// The start screen: the player chooses with whom to sign in, or just starts when the platform still knows
// him. Whatever ends a session leads back here, and a message says why.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Picture.h"
#include "engine/UIFile.h"

#include <string>

class Start : public Layer, public MemberAssigner, public SelectorResolver, public LoadedListener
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
    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    PressHandler onResolveUIFileSelector(Node* target, const std::string& name) override;
    void onUIFileLoaded(Node* node) override;

private:
    void onStart();
    void onGoogleLogin();
    void onFaceBookLogin();
    void onPelzoLogin();
    void onAppleLogin();
    void onGuestLogin();
    void showMessage();

    Ref<Picture> m_bg;
    Ref<Picture> m_flower;
    Ref<Label> m_startCaption;
    Ref<Label> m_guestCaption;
    Ref<Label> m_or;
    std::string m_message;
};
