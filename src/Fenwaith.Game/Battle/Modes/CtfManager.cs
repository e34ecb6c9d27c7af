using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The aim of a map besides destroying all enemies: to bring their flag home, or to take their base. Every machine sees for itself who
/// stands where; the one that drives a vehicle acts for it, and the room lets the first one through.
/// </summary>
public sealed partial class CtfManager : Component, IKnown, IBattleListener
{
    /// <summary>
    /// Seconds after the start or a lost connection in which the vehicles are seen where they are. After a longer frame it is the same.
    /// </summary>
    private const float SecondsToComeBack = 4;

    /// <summary>Metres between the winners' flag and the one that they have brought, which hangs to the other side.</summary>
    private const float BesideOther = 1.2f;

    private RoomGameResultEnum? _winner;
    private double _flagsGoOnAt, _basesGoOnAt;

    /// <summary>Both sides' flags, or both bases; on some maps only vehicles count.</summary>
    public ImmutableArray<CtfFlag> Flags { get; init; } = [];
    public ImmutableArray<CtbBase> Bases { get; init; } = [];

    /// <summary>Those of the map, whichever they are.</summary>
    public ImmutableArray<CtfPortal> Portals => Flags.IsEmpty
        ? ImmutableArray<CtfPortal>.CastUp(Bases)
        : ImmutableArray<CtfPortal>.CastUp(Flags);

    /// <summary>None outside battles.</summary>
    public static CtfManager? Instance => Known<CtfManager>.One;

    /// <summary>The map may be there before its battle.</summary>
    private static GameManager? gameManager => Known<GameManager>.One;

    /// <summary>How the aim decided the battle; NA while it has not.</summary>
    public GameResultEnum CtfGameResult
    {
        get
        {
            if (_winner is not { } winner) return GameResultEnum.NA;
            var isTeamA = gameManager?.IsMyTankInTeamA ?? GameConfig.Player.IsTeamA;
            return winner == RoomGameResultEnum.VictoryA == isTeamA ? GameResultEnum.Victory : GameResultEnum.Defeat;
        }
    }

    public override void Started()
    {
        ShowSides();
        if (!GameNetwork.IsOfflineGame && GameNetwork.Client.Room is { } room) Follow(room.Properties);
    }

    public override void Frame()
    {
        if (gameManager is not { IsGameStarted: true, IsGameOver: false } battle || _winner != null) return;
        LookAtClaim();
        var hasStoodStill = Clock.RealDelta > SecondsToComeBack && !GameNetwork.IsOfflineGame;
        if (hasStoodStill || GameNetManager.Instance is { IsReconnecting: true })
        {
            _flagsGoOnAt = Clock.Now + SecondsToComeBack;
            LeaveBases();
        }
        if (Clock.Now >= _flagsGoOnAt)
            foreach (var flag in Flags) Step(flag, battle);
        if (Clock.Now >= _basesGoOnAt) StepBases(battle);
    }

    BattleTurn IBattleListener.Turn => BattleTurn.Flags;
    void IBattleListener.BattleStarted() => LeaveBases(); // for the others it may have begun long ago

    void IBattleListener.VehiclesChanged(List<VehicleController> vehicles)
    {
        ShowSides(); // the own one may have come
        foreach (var flag in Flags) flag.Carrier = FindHolder(flag, vehicles);
    }

    public CtfPortal? PortalOf(bool isTeamA)
    {
        foreach (var portal in Portals)
            if (portal.IsTeamA == isTeamA) return portal;
        return null;
    }

    private void ShowSides()
    {
        foreach (var flag in Flags) flag.ShowSide();
        foreach (var place in Bases) place.ShowSide();
    }

    /// <summary>What the room has let through.</summary>
    internal void Follow(IReadOnlyDictionary<string, Value> changed)
    {
        foreach (var flag in Flags)
        {
            var isTold = changed.TryGetValue(RoomPropsManager.FlagKey(flag.IsTeamA), out var holder);
            if (isTold && holder.Int != flag.Holder) Move(flag, holder.Int);
        }
        if (_winner != null || !changed.TryGetValue(RoomKeys.Aim, out var winner)) return;
        if (winner.Int != 0) Claim((RoomGameResultEnum)winner.Int);
    }

    internal void Win(RoomGameResultEnum winner)
    {
        _winner = winner;
        foreach (var flag in Flags)
        {
            if (flag.IsTeamA == (winner == RoomGameResultEnum.VictoryA)) continue;
            flag.Trophy = new("Trophy", at: new(-BesideOther, 0, 0), turn: new(0, 180, 0));
            Other(flag).Node.Add(flag.Trophy);
        }
        var voice = Flags.IsEmpty ? null : AudioController.Instance;
        if (CtfGameResult == GameResultEnum.Victory)
        {
            voice?.PlayEnemyFlagCaptured();
            gameManager?.MyTeamWonTheGame();
        }
        else
        {
            voice?.PlayFriendFlagCaptured();
            gameManager?.MyTeamLostTheGame();
        }
    }
}
