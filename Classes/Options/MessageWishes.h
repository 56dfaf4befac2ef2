// Which messages the player wants to get while the game is closed. The server keeps his wishes, and is asked
// once in a session; until it has answered, nobody may show, change or send what stands in EnvMgr.
#pragma once

class MessageWishes
{
public:
    /// Those of the stage that is shown.
    static MessageWishes& ofSession();

    void ask();
    void onAnswer(bool isGood);
    bool areKnown() const { return m_areKnown; }

    void noteChange() { m_haveChanged = true; }
    /// As the options close, and whenever the player leaves from there.
    static void sendChanges();
    void send();

private:
    bool m_areAsked = false;
    bool m_areKnown = false;
    bool m_haveChanged = false;
};
