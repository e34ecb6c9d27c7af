using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A battle between two teams of six bots, and its statistics.</summary>
internal sealed class BotFight : Component, IBattleListener
{
    private const int MaxSeconds = 300, SideSize = 6;

    /// <summary>
    /// A bot is stuck if it tries to drive, but moves less than this distance, in metres, within <see cref="StuckSeconds"/>.
    /// </summary>
    private const float StuckMetres = 3;
    private const int StuckSeconds = 10;

    /// <summary>Lowest allowed position of a vehicle in metres, relative to the ground.</summary>
    private const float MinHeight = -1;

    /// <summary>
    /// Highest allowed position of a vehicle in metres, relative to the ground. Flyers hover, and some bridges are higher than the ground.
    /// </summary>
    private const float MaxHeight = 14;

    private const float SightMetres = 280;
    private const int EarlySeconds = 15;

    private readonly Dictionary<VehicleController, (Vector3 At, int Since)> _places = [];
    private readonly Dictionary<VehicleController, BotRecord> _records = [];
    private readonly List<VehicleController> _vehicles = [];

    /// <summary>1 if team A won, and -1 if team B won.</summary>
    public int Winner { get; private set; }

    /// <summary>
    /// 1 if the bots of team A were created first, and -1 if those of team B were. The bots created first also move, decide and shoot first
    /// in every frame.
    /// </summary>
    public int First { get; private set; }
    public int Seconds { get; private set; }
    public int FirstSightSeconds { get; private set; } = MaxSeconds;
    public int FirstHitSeconds { get; private set; } = MaxSeconds;
    public int StuckCount { get; private set; }
    public int OffGround { get; private set; }
    public int InLava { get; private set; }

    /// <summary>Hit points lost to lava.</summary>
    public int LavaDamage { get; private set; }

    /// <summary>Hit points lost to any cause.</summary>
    public int TotalDamage { get; private set; }

    /// <summary>Positions from which bots hit an enemy.</summary>
    public List<Vector2> Shots { get; } = [];

    /// <summary>Points along the lines of sight between enemies who see each other early in the battle.</summary>
    public List<Vector2> Sights { get; } = [];

    /// <summary>Positions where bots were stuck or in lava.</summary>
    public List<Vector2> Troubles { get; } = [];

    /// <summary>The number of errors that the game has logged.</summary>
    public int Errors { get; private set; }

    public bool IsOver { get; private set; }

    /// <summary>Whether the battle ended with a captured flag or base.</summary>
    public bool WasDecidedByObjective { get; private set; }

    /// <summary>Whether the battle ended because its time ran out.</summary>
    public bool HasTimedOut => Seconds == MaxSeconds;

    /// <summary>The vehicles of each team. By default, there is one of each kind.</summary>
    public ImmutableArray<Tank> Models { get; init; } =
        [Tanks.Rapier, Tanks.Gecko, Tanks.Triton, Tanks.Shadow, Tanks.Draco, Tanks.Lucipher];

    public IReadOnlyCollection<BotRecord> Records => _records.Values;

    /// <summary>The skill of the bots in each team. By default, it is the same as in a real battle.</summary>
    public (BotLeague A, BotLeague B)? Leagues { get; init; }

    /// <summary>Plays a battle as fast as possible, without a window.</summary>
    /// <param name="player">The vehicle of a player, on which the vehicles and the skill of the bots depend.</param>
    public static BotFight Play(MapDesign land, int seed, Tank player, (BotLeague A, BotLeague B)? leagues = null)
    {
        using var game = GameHost.Start(new GameOptions { Seed = seed, Content = WholeGame.Content });
        var league = (BotLeague)TankManager.Instance.ResolveLeagueById(player.GetTankID());
        var fight = new BotFight
        {
            Leagues = leagues ?? (league, league),
            Models = [.. Enumerable.Range(0, SideSize).Select(_ => BotRecruiter.ChooseVehicle(player.Tier))],
        };
        Log.LineWritten += (_, _, kind) => fight.Errors += kind > LogKind.Warning ? 1 : 0;
        Scenes.Root.Add(fight.On(land));
        fight.Begin(fight.Fight(land, seed));
        while (!fight.IsOver) game.Advance(1, 0.02);
        Log.Info($"{land.GetType().Name} {seed}, {player.Name}: {(fight.Winner > 0 ? "A" : "B")} won in {fight.Seconds} s");
        return fight;
    }

    /// <summary>Builds the map, together with the other objects that a battle needs.</summary>
    public Node On(MapDesign land) => new("Battle")
    {
        BattleEffects.Managers(),
        land.Build(),
        new Node("BackEndManager") { new BackEndManager() },
        new Node("GameManager") { new GameManager(), new QualityManager(), this },
    };

    public IEnumerator<Wait> Fight(MapDesign land, int seed)
    {
        yield return Wait.Seconds(3); // gives the game time to scan the map for paths
        var groups = land.Places!.Groups.Length;
        First = seed / groups % 2 == 0 ? 1 : -1;
        AddBots(seed % groups);
        yield return Wait.Seconds(0.2);
        foreach (var (i, vehicle) in _vehicles.Index())
        {
            vehicle.PlayerId = i + 1;
            GameManager.Instance!.AddTankToPools(vehicle);
            Battlefield.Arm(vehicle, isAI: true);
            vehicle.aiController!.League = vehicle.isTeamA ? Leagues?.A : Leagues?.B;
        }
        GameStats.Instance.RefreshPlayers(_vehicles);
        foreach (var vehicle in _vehicles) vehicle.Node.Add(_records[vehicle] = new(vehicle));
        GameManager.Instance!.StartTheGame();
        AIManager.Instance!.RefreshTankList(_vehicles);
        AIManager.Instance.StartPlayers();
        for (; IsOngoing(); Seconds++)
        {
            yield return Wait.Seconds(1);
            Look($"{land.GetType().Name} {seed}");
        }
        WasDecidedByObjective = CtfManager.Instance!.CtfGameResult != GameResultEnum.NA;
        Winner = WasDecidedByObjective ? ObjectiveWinner : Math.Sign(Left(isTeamA: true) - Left(isTeamA: false));
        IsOver = true;
    }

    private bool IsOngoing()
    {
        if (Seconds >= MaxSeconds || CtfManager.Instance!.CtfGameResult != GameResultEnum.NA) return false;
        return Left(isTeamA: true) > 0 && Left(isTeamA: false) > 0;
    }

    private static int ObjectiveWinner
    {
        get
        {
            var haveWeWon = CtfManager.Instance!.CtfGameResult == GameResultEnum.Victory;
            return haveWeWon == GameManager.Instance!.IsMyTankInTeamA ? 1 : -1;
        }
    }

    private void AddBots(int group)
    {
        StartPositions.Instance!.Setup(group);
        foreach (var isTeamA in new[] { First > 0, First < 0 })
            for (var i = 0; i < Models.Length; i++)
            {
                var start = StartPositions.Instance.GetPositionForPlayer(isTeamA, i + 1)!;
                var vehicle = Models[i].Make(start.Position, start.Rotation);
                vehicle.isMine = false;
                vehicle.isTeamA = isTeamA;
                _vehicles.Add(vehicle);
            }
    }

    /// <summary>Returns the remaining hit points of a team, expressed as a number of undamaged vehicles.</summary>
    private float Left(bool isTeamA)
    {
        var side = _vehicles.Where(vehicle => vehicle.isTeamA == isTeamA && !vehicle.IsDestroyed);
        return side.Sum(static vehicle => (float)vehicle.CurrentHP / vehicle.MaxHP);
    }

    private void Look(string map)
    {
        if (Seconds < EarlySeconds && SeeEachOther()) FirstSightSeconds = Math.Min(FirstSightSeconds, Seconds);
        foreach (var vehicle in _vehicles)
        {
            if (vehicle.IsDestroyed) continue;
            var at = vehicle.Node.Position;
            if (vehicle.MyVehiclesDataInDamagedCollider != null)
            {
                InLava++;
                Troubles.Add(new(at.X, at.Z));
            }
            if (at.Y - Terrain.Active!.HeightAt(at) is < MinHeight or > MaxHeight)
            {
                OffGround++;
                Log.Info($"{map}: {vehicle.Node.Name} is off the ground at {at:0}");
            }
            var stuck = SecondsStuck(vehicle);
            _records[vehicle].Note(stuck > 2);
            if (stuck < StuckSeconds) continue;
            StuckCount++;
            Troubles.Add(new(at.X, at.Z));
            if (stuck > StuckSeconds) continue;
            var tilt = Rotations.DegreesBetween(vehicle.Node.Up, Vector3.UnitY);
            Log.Info($"{map}: {vehicle.Node.Name} hangs at {at:0}, "
                + $"tilted {tilt:0} degrees, beside {Beside(vehicle)}");
        }
    }

    /// <summary>Returns for how many seconds the vehicle has been trying to drive without getting anywhere.</summary>
    private int SecondsStuck(VehicleController vehicle)
    {
        if (vehicle.Node.Get<AITracksController>() is not { Stop: false, HasReachedPathTarget: false })
        {
            _places.Remove(vehicle);
            return 0;
        }
        var at = vehicle.Node.Position;
        var isKnown = _places.TryGetValue(vehicle, out var place);
        if (isKnown && Vector3.Distance(place.At, at) <= StuckMetres) return Seconds - place.Since;
        _places[vehicle] = (at, Seconds);
        return 0;
    }

    /// <summary>Returns the names of the objects beside the vehicle, which may be blocking it.</summary>
    private static string Beside(VehicleController vehicle)
    {
        const float reach = 4;
        var near = new List<Collider>();
        Rays.OverlapSphere(vehicle.Node.Position + Vector3.UnitY, reach, Layers.Usual, near);
        var solid = near.Where(thing => !thing.IsVolume && thing is not Terrain && !vehicle.IsItMyChild(thing.Node));
        return string.Join(", ", solid.Select(static thing => thing.Node.Name).Distinct());
    }

    private bool SeeEachOther()
    {
        const int points = 24;
        var before = Sights.Count;
        foreach (var one in _vehicles)
            foreach (var other in _vehicles)
            {
                if (!one.isTeamA || other.isTeamA) continue;
                if (!HasLineOfSight(one, other, out var eye, out var aim)) continue;
                for (var i = 0; i <= points; i++)
                    Sights.Add(Vector2.Lerp(new(eye.X, eye.Z), new(aim.X, aim.Z), (float)i / points));
            }
        return Sights.Count > before;
    }

    private static bool HasLineOfSight(VehicleController one, VehicleController other, out Vector3 eye, out Vector3 aim)
    {
        (eye, aim) = (one.GetJointTurretPosition(), other.GetJointTurretPosition());
        var away = Vector3.Distance(eye, aim);
        if (away > SightMetres) return false;
        foreach (var hit in Rays.RaycastAll(eye, (aim - eye) / away, away, Layers.Usual))
            if (!hit.Collider.IsVolume && !one.IsItMyChild(hit.Collider.Node)) return other.IsItMyChild(hit.Collider.Node);
        return true;
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Board;

    void IBattleListener.VehicleDamaged(in DamageInfo harm)
    {
        TotalDamage += harm.LostHP;
        if (harm.Kind == DamageKind.Magma) LavaDamage += harm.LostHP;
        if (_records.TryGetValue(harm.Vehicle, out var record)) record.AddDamage(harm);
        if (harm.Shooter is not { } shooter) return;
        if (_records.TryGetValue(shooter, out var other)) other.AddHit();
        FirstHitSeconds = Math.Min(FirstHitSeconds, Seconds);
        Shots.Add(new(shooter.Node.Position.X, shooter.Node.Position.Z));
    }
}
