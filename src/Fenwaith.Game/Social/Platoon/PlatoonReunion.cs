namespace Fenwaith.Game;

/// <summary>
/// Waits for a teammate who is in a battle or has lost the connection. When both players are back, their games ask each other whether they
/// are still in the platoon. A player who leaves it while the other one is away also leaves a goodbye in the chat on the server.
/// </summary>
public sealed class PlatoonReunion
{
    private readonly Platoon _platoon;
    private readonly Messenger _messenger;
    private readonly TeammateSearch _search = new();

    public PlatoonReunion(Platoon platoon, Messenger messenger)
    {
        _platoon = platoon;
        _messenger = messenger;
        platoon.Disbanded += _search.CheckNow;
    }

    /// <summary>
    /// Starts waiting for the teammate to return from a battle or to reconnect. When they are back, they report whether they are ready.
    /// </summary>
    public void AwaitTeammate()
    {
        if (_platoon.State.Stage != PlatoonStage.Together) return;
        _platoon.Separate();
        _search.AllowTimeForBattle();
        _platoon.ShowStatus();
    }

    /// <summary>Waits only a short time, because the teammate should be in the menu. Also shortens the time of an earlier wait.</summary>
    public void AwaitTeammateInMenu()
    {
        AwaitTeammate();
        _search.AllowTimeForReturn();
    }

    /// <summary>
    /// Called when a player has left the lobby room without notice, because they have lost their connection or changed their nickname.
    /// </summary>
    public void OnPlayerDisconnected(string nick)
    {
        if (Nicknames.GetCurrentNick(nick) != _platoon.TeammateNick || _messenger.IsOnline(nick)) return;
        if (!_platoon.State.IsInPlatoon) _platoon.OnPlayerLeft(nick); // they couldn't receive an answer to the invitation
        AwaitTeammateInMenu();
    }

    /// <summary>Looks for the teammate while they are away.</summary>
    public void Update()
    {
        if (_platoon.State.Stage != PlatoonStage.Separated) return;
        var teammate = _platoon.TeammateNick;
        switch (_search.GetNextStep(_messenger.IsOnline(teammate), _messenger.IsInLobby))
        {
            case SearchStep.AskTeammate: _messenger.CallWithOwnNick(LobbyCalls.PlatoonCheck, teammate); break;
            case SearchStep.LookForGoodbye: _platoon.FetchMessages(teammate); break;
            case SearchStep.GiveUp: _platoon.Abandon(); break;
        }
    }

    /// <summary>Tells another player who asks with whom this one is in a platoon.</summary>
    public void ReplyToCheck(string sender)
    {
        _platoon.Restore(sender);
        _messenger.CallWithOwnNick(LobbyCalls.PlatoonCheckReply, sender, _platoon.State.IsInPlatoon ? _platoon.TeammateNick : "");
        // The teammate was away when the ready state was last sent.
        if (_platoon.State.IsReady && sender == _platoon.TeammateNick) _platoon.SendReadyState();
    }

    /// <param name="teammateOfSender">Nick of the player whom the sender considers their teammate, or empty if there is none.</param>
    public void HandleCheckReply(string sender, string teammateOfSender)
    {
        if (sender != _platoon.TeammateNick || _platoon.State.Stage != PlatoonStage.Separated) return;
        if (Nicknames.GetCurrentNick(teammateOfSender) != _messenger.OwnNick)
        {
            _platoon.OnPlayerLeft(sender);
            return;
        }
        _platoon.Reunite();
        _platoon.ShowStatus();
        _platoon.SendReadyState(); // the teammate may have an outdated ready state
        _platoon.FetchMessages(sender); // loads messages that were sent in the meantime
    }
}
