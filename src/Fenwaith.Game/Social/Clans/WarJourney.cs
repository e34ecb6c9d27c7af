namespace Fenwaith.Game;

/// <summary>Takes the player from the lobby room into the battle of a clan war. Only the teams know the name of its room.</summary>
internal sealed class WarJourney(LobbyMember lobby, NetworkSession network, WarEntry entry)
{
    private const double TimeoutSeconds = 7, RetrySeconds = 0.2;

    private Routine? _joinRoutine;

    public bool IsUnderWay { get; private set; }

    public void Start(ClanWarBattle war)
    {
        IsUnderWay = true;
        TeamPlay.LeaveTeams();
        TeamPlay.War = war;
        _joinRoutine = lobby.Begin(JoinRoom(war.RoomName));
    }

    private IEnumerator<Wait> JoinRoom(string roomName)
    {
        Log.Info($"CONNECTING TO {roomName}");
        network.Client.LeaveRoom();
        var deadline = Clock.Now + TimeoutSeconds;
        while (network.Client.Room?.Name != roomName)
        {
            if (Clock.Now >= deadline)
            {
                Cancel(); // WarEntry tries again as long as the war is open
                yield break;
            }
            if (network.Client.State == ClientState.Lobby) GameNetwork.JoinOrCreateRoomForBrigadeWar();
            yield return Wait.ForSeconds(RetrySeconds);
        }
        GameScenes.LoadLobby();
    }

    private void Cancel()
    {
        IsUnderWay = false;
        TeamPlay.War = null;
        LobbyRoom.Return();
    }

    /// <summary>Called when the player can't join the room. Stops trying if the battle has started without them.</summary>
    public void OnJoinFailed(RoomFailure cause)
    {
        if (cause != RoomFailure.Closed || TeamPlay.War is not { } war) return;
        _joinRoutine?.Stop();
        entry.OnWarMissed(war.RoomName);
        Cancel();
    }
}
