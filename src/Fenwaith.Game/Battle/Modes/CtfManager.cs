using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The map's objective besides destroying all enemies: capturing their flag or their base. Each client tracks all vehicles itself, but only
/// acts for those that it drives. If several clients write to the room, the server accepts the first write.
/// </summary>
public sealed partial class CtfManager : Component, IRegistered, IBattleListener
{
    /// <summary>
    /// Seconds until vehicle positions are reliable after the start of the battle, a reconnect or a freeze. A frame that takes longer than
    /// this counts as a freeze.
    /// </summary>
    private const float SecondsToCatchUp = 4;

    /// <summary>Metres between the winners' own flag and the captured flag next to it.</summary>
    private const float TrophyOffset = 1.2f;

    private RoomGameResultEnum? _winner;
    private double _flagsResumeTime, _basesResumeTime;

    /// <summary>The flags of both teams. Empty on maps with bases, and on maps without any objective but destroying the enemies.</summary>
    public ImmutableArray<CtfFlag> Flags { get; init; } = [];
    public ImmutableArray<CtbBase> Bases { get; init; } = [];

    /// <summary>The flags or the bases, whichever the map has.</summary>
    public ImmutableArray<CtfPortal> Portals => Flags.IsEmpty
        ? ImmutableArray<CtfPortal>.CastUp(Bases)
        : ImmutableArray<CtfPortal>.CastUp(Flags);

    /// <summary>Manages the flags or bases of the current map. Null outside battles.</summary>
    public static CtfManager? Instance => Registry<CtfManager>.NewestComponent;

    /// <summary>The current battle. Null while the map is loaded without one.</summary>
    private static GameManager? gameManager => Registry<GameManager>.NewestComponent;

    /// <summary>The battle's result for the player, if a flag or base decided it. NA until then.</summary>
    public GameResultEnum CtfGameResult
    {
        get
        {
            if (_winner is not { } winner) return GameResultEnum.NA;
            var isTeamA = gameManager?.IsMyTankInTeamA ?? GameConfig.Player.IsTeamA;
            return winner == RoomGameResultEnum.VictoryA == isTeamA ? GameResultEnum.Victory : GameResultEnum.Defeat;
        }
    }

    public override void OnStarted()
    {
        ShowTeamColors();
        if (!GameNetwork.IsOfflineGame && GameNetwork.Client.Room is { } room) ApplyRoomChanges(room.Properties);
    }

    public override void OnFrame()
    {
        if (gameManager is not { IsGameStarted: true, IsGameOver: false } battle || _winner != null) return;
        CheckClaimedVictory();
        var hasGameFrozen = Clock.RealDelta > SecondsToCatchUp && !GameNetwork.IsOfflineGame;
        if (hasGameFrozen || GameNetManager.Instance is { IsReconnecting: true })
        {
            _flagsResumeTime = Clock.Now + SecondsToCatchUp;
            ResetBases();
        }
        if (Clock.Now >= _flagsResumeTime)
            foreach (var flag in Flags) UpdateFlag(flag, battle);
        if (Clock.Now >= _basesResumeTime) UpdateBases(battle);
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Flags;
    void IBattleListener.OnBattleStarted() => ResetBases(); // the other players may have started long before this client

    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles)
    {
        ShowTeamColors(); // the player's own vehicle may have just arrived
        foreach (var flag in Flags) flag.Carrier = FindCarrier(flag, vehicles);
    }

    public CtfPortal? GetPortal(bool isTeamA)
    {
        foreach (var portal in Portals)
            if (portal.IsTeamA == isTeamA) return portal;
        return null;
    }

    private void ShowTeamColors()
    {
        foreach (var flag in Flags) flag.ShowTeamColor();
        foreach (var teamBase in Bases) teamBase.ShowTeamColor();
    }

    /// <summary>Applies changes to the room's properties that the server has accepted.</summary>
    internal void ApplyRoomChanges(IReadOnlyDictionary<string, Value> changes)
    {
        foreach (var flag in Flags)
        {
            var hasFlagChange = changes.TryGetValue(RoomPropsManager.GetFlagKey(flag.IsTeamA), out var carrierId);
            if (hasFlagChange && carrierId.Int != flag.CarrierId) Move(flag, carrierId.Int);
        }
        if (_winner != null || !changes.TryGetValue(RoomKeys.Objective, out var winner)) return;
        if (winner.Int != 0) VerifyVictory((RoomGameResultEnum)winner.Int);
    }

    internal void SetWinner(RoomGameResultEnum winner)
    {
        _winner = winner;
        foreach (var flag in Flags)
        {
            if (flag.IsTeamA == (winner == RoomGameResultEnum.VictoryA)) continue;
            flag.Trophy = new("Trophy", position: new(-TrophyOffset, 0, 0), rotation: new(0, 180, 0));
            GetOtherFlag(flag).Node.Add(flag.Trophy);
        }
        var audioController = Flags.IsEmpty ? null : AudioController.Instance;
        if (CtfGameResult == GameResultEnum.Victory)
        {
            audioController?.PlayEnemyFlagCaptured();
            gameManager?.MyTeamWonTheGame();
        }
        else
        {
            audioController?.PlayFriendFlagCaptured();
            gameManager?.MyTeamLostTheGame();
        }
    }
}
