namespace Fenwaith.Game;

/// <summary>What the player does to form a platoon, to get ready, and to find the teammate again after a battle.</summary>
public sealed class PlatoonActions
{
    private readonly Platoon _platoon;
    private readonly ChatNotices _notices;

    public PlatoonActions(Messenger messenger, Contacts contacts, ChatBan ban, Platoon platoon, ChatNotices notices)
    {
        _platoon = platoon;
        _notices = notices;
        Invitations = new(platoon, messenger, contacts, ban, notices);
        Readiness = new(platoon, ban, notices);
        Reunion = new(platoon, messenger);
    }

    public PlatoonInvitations Invitations { get; }
    public PlatoonReadiness Readiness { get; }
    public PlatoonReunion Reunion { get; }

    internal void Update()
    {
        if (_platoon.State.Stage == PlatoonStage.Alone) return;
        Readiness.Update(isPageOpen: _notices.IsChatVisible, isPageCovered: GameWindow.IsAnyOpen);
        Invitations.Update();
        Reunion.Update();
    }
}
