namespace Fenwaith.Game;

/// <summary>
/// Waits for a teammate who is in a battle or has lost the connection. When both players are back, their games ask each other whether they
/// are still in the platoon. A player who leaves it while the other one is away also leaves a goodbye in the chat on the server.
/// </summary>
public sealed class PlatoonReunion
{
    /// <summary>How long to wait for a teammate who should be in the menu.</summary>
    private const double ReturnTimeoutSeconds = 15;

    /// <summary>Time for the platoon's battle and for another one, which the teammate may fight alone afterwards.</summary>
    private const double BattleTimeoutSeconds = 2 * RoomKeys.BattleSeconds;

    private readonly Platoon _platoon;
    private readonly Messenger _messenger;
    private readonly RepeatLimit _checkLimit = new(minSeconds: 2), _goodbyeLimit = new(minSeconds: 10);
    private double _timeoutTime; // when to give up on the teammate

    public PlatoonReunion(Platoon platoon, Messenger messenger)
    {
        _platoon = platoon;
        _messenger = messenger;
        platoon.Disbanded += _checkLimit.Reset;
        platoon.Disbanded += _goodbyeLimit.Reset;
    }

    /// <summary>Starts waiting for the teammate to return from a battle or to reconnect, and to say whether they are ready.</summary>
    public void AwaitTeammate()
    {
        if (_platoon.State.Stage != PlatoonStage.Together) return;
        _platoon.Separate();
        _timeoutTime = Clock.Now + BattleTimeoutSeconds;
        _platoon.ShowStatus();
    }

    /// <summary>Waits only a short time, because the teammate should be in the menu. This also applies if the player is already waiting.</summary>
    public void AwaitTeammateInMenu()
    {
        AwaitTeammate();
        _timeoutTime = Clock.Now + ReturnTimeoutSeconds;
    }

    /// <summary>Called when a player has left the lobby room without notice, offline or in order to change their nickname.</summary>
    public void OnPlayerDisconnected(string nick)
    {
        if (Nicknames.GetCurrentNick(nick) != _platoon.TeammateNick || _messenger.IsOnline(nick)) return;
        if (_platoon.State.IsInPlatoon) AwaitTeammateInMenu();
        else _platoon.OnPlayerLeft(nick); // ends the invitation, because they couldn't receive an answer to it
    }

    /// <summary>Looks for the teammate while they are away. Called in each frame.</summary>
    public void Update()
    {
        if (_platoon.State.Stage != PlatoonStage.Separated) return;
        var teammate = _platoon.TeammateNick;
        if (_messenger.IsOnline(teammate))
        {
            if (_checkLimit.TryRepeat()) _messenger.CallWithOwnNick(LobbyCalls.PlatoonCheck, teammate);
            return;
        }
        if (!_messenger.IsInLobby)
        {
            // Pauses the timeout: while this player is offline, they can't know whether the teammate is back.
            _timeoutTime += Clock.Delta;
            return;
        }
        if (Clock.Now >= _timeoutTime) _platoon.Abandon();
        else if (_goodbyeLimit.TryRepeat()) _platoon.Chat.Fetch(teammate); // the teammate may have left a goodbye
    }

    /// <summary>Tells a player with whom this one is in a platoon. If this game has given up their platoon, restores it first.</summary>
    public void ReplyToCheck(string sender)
    {
        _platoon.Restore(sender);
        var ownTeammate = _platoon.State.IsInPlatoon ? _platoon.TeammateNick : "";
        _messenger.CallWithOwnNick(LobbyCalls.PlatoonCheckReply, sender, ownTeammate);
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
        _platoon.Chat.Fetch(sender); // loads messages that were sent in the meantime
    }

    private sealed class RepeatLimit(double minSeconds)
    {
        private double _nextTime;

        public void Reset() => _nextTime = 0;

        public bool TryRepeat()
        {
            if (Clock.Now < _nextTime) return false;
            _nextTime = Clock.Now + minSeconds;
            return true;
        }
    }
}
