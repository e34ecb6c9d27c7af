using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A battle between two teams of six bots, and its statistics.</summary>
internal sealed class BotBattle : Component, IBattleListener
{
    private const int MaxSeconds = 300, TeamSize = 6;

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

    private const float MaxSightMetres = 280;
    private const int EarlyPhaseSeconds = 15;

    private readonly Dictionary<VehicleController, (Vector3 Position, int BattleSecond)> _lastMoves = [];
    private readonly Dictionary<VehicleController, BotRecord> _records = [];
    private readonly List<VehicleController> _vehicles = [];

    /// <summary>1 if team A won, and -1 if team B won.</summary>
    public int WinningTeam { get; private set; }

    /// <summary>
    /// 1 if the bots of team A were created first, and -1 if those of team B were. The bots created first also move, decide and shoot first
    /// in every frame.
    /// </summary>
    public int FirstTeam { get; private set; }
    public int DurationSeconds { get; private set; }
    public int FirstSightSeconds { get; private set; } = MaxSeconds;
    public int FirstHitSeconds { get; private set; } = MaxSeconds;
    public int TotalStuckSeconds { get; private set; }
    public int OffGroundSeconds { get; private set; }
    public int LavaSeconds { get; private set; }

    /// <summary>Hit points lost to lava.</summary>
    public int LavaDamage { get; private set; }

    /// <summary>Hit points lost to any cause.</summary>
    public int TotalDamage { get; private set; }

    /// <summary>Positions from which bots hit an enemy.</summary>
    public List<Vector2> ShotPositions { get; } = [];

    /// <summary>Points along the lines of sight between enemies who see each other early in the battle.</summary>
    public List<Vector2> SightPoints { get; } = [];

    /// <summary>Positions where bots were stuck or in lava.</summary>
    public List<Vector2> TroublePositions { get; } = [];

    /// <summary>The number of errors that the game has logged.</summary>
    public int ErrorCount { get; private set; }

    public bool IsOver { get; private set; }

    /// <summary>Whether the battle ended with a captured flag or base.</summary>
    public bool WasDecidedByObjective { get; private set; }

    /// <summary>Whether the battle ended because its time ran out.</summary>
    public bool HasTimedOut => DurationSeconds == MaxSeconds;

    /// <summary>The vehicles of each team. By default, there is one of each kind.</summary>
    public ImmutableArray<Tank> VehicleModels { get; init; } =
        [Tanks.Rapier, Tanks.Gecko, Tanks.Triton, Tanks.Shadow, Tanks.Draco, Tanks.Lucipher];

    public IReadOnlyCollection<BotRecord> Records => _records.Values;

    /// <summary>The skill of the bots in each team. By default, it is the same as in a real battle.</summary>
    public (BotLeague A, BotLeague B)? Leagues { get; init; }

    /// <summary>Plays a battle as fast as possible, without a window.</summary>
    /// <param name="playerVehicle">The vehicle of a player, on which the vehicles and the skill of the bots depend.</param>
    public static BotBattle PlayBattle(MapDesign map, int seed, Tank playerVehicle, (BotLeague A, BotLeague B)? leagues = null)
    {
        using var game = GameHost.Start(new GameOptions { Seed = seed, Assemblies = GameAssemblies.Content });
        var league = (BotLeague)Tanks.GetLeague(playerVehicle.GetTankID());
        var battle = new BotBattle
        {
            Leagues = leagues ?? (league, league),
            VehicleModels = [.. Enumerable.Range(0, TeamSize).Select(_ => BotEquipment.ChooseVehicle(playerVehicle.Tier))],
        };
        Log.LineWritten += (_, _, kind) => battle.ErrorCount += kind > LogKind.Warning ? 1 : 0;
        Scenes.Root.Add(battle.BuildScene(map));
        battle.Begin(battle.RunBattle(map, seed));
        while (!battle.IsOver) game.Advance(1, 0.02);
        var winner = battle.WinningTeam > 0 ? "A" : "B";
        Log.Info($"{map.GetType().Name} {seed}, {playerVehicle.Name}: {winner} won in {battle.DurationSeconds} s");
        return battle;
    }

    /// <summary>Builds the map, together with the other objects that a battle needs.</summary>
    public Node BuildScene(MapDesign map) => new("Battle")
    {
        BattleEffects.BuildManagers(),
        map.BuildMap(),
        new Node("BackEndManager") { new BackEndManager() },
        new Node("GameManager") { new GameManager(), new QualityManager(), this },
    };

    public IEnumerator<Wait> RunBattle(MapDesign map, int seed)
    {
        yield return Wait.ForSeconds(3); // gives the game time to scan the map for paths
        var groupCount = map.BattlePositions!.StartGroups.Length;
        FirstTeam = seed / groupCount % 2 == 0 ? 1 : -1;
        AddBots(seed % groupCount);
        yield return Wait.ForSeconds(0.2);
        foreach (var (i, vehicle) in _vehicles.Index())
        {
            vehicle.PlayerId = i + 1;
            GameManager.Instance!.Vehicles.Add(vehicle);
            Battlefield.EquipWeapons(vehicle, isAI: true);
            vehicle.aiController!.League = vehicle.isTeamA ? Leagues?.A : Leagues?.B;
        }
        GameStats.Instance.RefreshPlayers(_vehicles);
        foreach (var vehicle in _vehicles) vehicle.Node.Add(_records[vehicle] = new(vehicle));
        GameManager.Instance!.StartTheGame();
        AIManager.Instance!.SetVehicles(_vehicles);
        AIManager.Instance.StartBots();
        for (; IsOngoing(); DurationSeconds++)
        {
            yield return Wait.ForSeconds(1);
            UpdateStatistics($"{map.GetType().Name} {seed}");
        }
        WasDecidedByObjective = CtfManager.Instance!.CtfGameResult != GameResultEnum.NA;
        WinningTeam = WasDecidedByObjective
            ? ObjectiveWinner : Math.Sign(GetRemainingStrength(isTeamA: true) - GetRemainingStrength(isTeamA: false));
        IsOver = true;
    }

    private bool IsOngoing()
    {
        if (DurationSeconds >= MaxSeconds || CtfManager.Instance!.CtfGameResult != GameResultEnum.NA) return false;
        return GetRemainingStrength(isTeamA: true) > 0 && GetRemainingStrength(isTeamA: false) > 0;
    }

    private static int ObjectiveWinner
    {
        get
        {
            var isVictory = CtfManager.Instance!.CtfGameResult == GameResultEnum.Victory;
            return isVictory == GameManager.Instance!.IsMyTankInTeamA ? 1 : -1;
        }
    }

    private void AddBots(int groupIndex)
    {
        StartPositions.Instance!.Setup(groupIndex);
        foreach (var isTeamA in new[] { FirstTeam > 0, FirstTeam < 0 })
            for (var i = 0; i < VehicleModels.Length; i++)
            {
                var start = StartPositions.Instance.GetPositionForPlayer(isTeamA, i + 1)!;
                var vehicle = VehicleModels[i].CreateVehicle(start.Position, start.Rotation);
                vehicle.isMine = false;
                vehicle.isTeamA = isTeamA;
                _vehicles.Add(vehicle);
            }
    }

    /// <summary>Returns the remaining hit points of a team, expressed as a number of undamaged vehicles.</summary>
    private float GetRemainingStrength(bool isTeamA)
    {
        var teamVehicles = _vehicles.Where(vehicle => vehicle.isTeamA == isTeamA && !vehicle.IsDestroyed);
        return teamVehicles.Sum(static vehicle => (float)vehicle.CurrentHP / vehicle.MaxHP);
    }

    private void UpdateStatistics(string battleName)
    {
        if (DurationSeconds < EarlyPhaseSeconds && FindLinesOfSight()) FirstSightSeconds = Math.Min(FirstSightSeconds, DurationSeconds);
        foreach (var vehicle in _vehicles)
        {
            if (vehicle.IsDestroyed) continue;
            var position = vehicle.Node.Position;
            if (vehicle.HazardDamage != null)
            {
                LavaSeconds++;
                TroublePositions.Add(new(position.X, position.Z));
            }
            if (position.Y - Terrain.Active!.HeightAt(position) is < MinHeight or > MaxHeight)
            {
                OffGroundSeconds++;
                Log.Info($"{battleName}: {vehicle.Node.Name} is off the ground at {position:0}");
            }
            var stuckSeconds = GetStuckSeconds(vehicle);
            _records[vehicle].UpdateEachSecond(stuckSeconds > 2);
            if (stuckSeconds < StuckSeconds) continue;
            TotalStuckSeconds++;
            TroublePositions.Add(new(position.X, position.Z));
            if (stuckSeconds > StuckSeconds) continue;
            var tilt = Rotations.DegreesBetween(vehicle.Node.Up, Vector3.UnitY);
            Log.Info($"{battleName}: {vehicle.Node.Name} hangs at {position:0}, "
                + $"tilted {tilt:0} degrees, beside {DescribeNearbyObjects(vehicle)}");
        }
    }

    /// <summary>Returns for how many seconds the vehicle has been trying to drive without getting anywhere.</summary>
    private int GetStuckSeconds(VehicleController vehicle)
    {
        if (vehicle.Node.Get<AITracksController>() is not { IsStopped: false, Path.IsFinished: false })
        {
            _lastMoves.Remove(vehicle);
            return 0;
        }
        var position = vehicle.Node.Position;
        var hasLastMove = _lastMoves.TryGetValue(vehicle, out var lastMove);
        if (hasLastMove && Vector3.Distance(lastMove.Position, position) <= StuckMetres) return DurationSeconds - lastMove.BattleSecond;
        _lastMoves[vehicle] = (position, DurationSeconds);
        return 0;
    }

    /// <summary>Returns the names of the objects beside the vehicle, which may be blocking it.</summary>
    private static string DescribeNearbyObjects(VehicleController vehicle)
    {
        const float radius = 4;
        var colliders = new List<Collider>();
        Rays.OverlapSphere(vehicle.Node.Position + Vector3.UnitY, radius, Layers.DefaultMask, colliders);
        var obstacles = colliders.Where(collider => !collider.IsVolume && collider is not Terrain && !vehicle.IsItMyChild(collider.Node));
        return string.Join(", ", obstacles.Select(static collider => collider.Node.Name).Distinct());
    }

    private bool FindLinesOfSight()
    {
        const int pointCount = 24;
        var countBefore = SightPoints.Count;
        foreach (var observer in _vehicles)
            foreach (var target in _vehicles)
            {
                if (!observer.isTeamA || target.isTeamA) continue;
                if (!HasLineOfSight(observer, target, out var start, out var end)) continue;
                for (var i = 0; i <= pointCount; i++)
                    SightPoints.Add(Vector2.Lerp(new(start.X, start.Z), new(end.X, end.Z), (float)i / pointCount));
            }
        return SightPoints.Count > countBefore;
    }

    private static bool HasLineOfSight(VehicleController observer, VehicleController target, out Vector3 start, out Vector3 end)
    {
        (start, end) = (observer.Joints.TurretPosition, target.Joints.TurretPosition);
        var distance = Vector3.Distance(start, end);
        if (distance > MaxSightMetres) return false;
        foreach (var hit in Rays.RaycastAll(start, (end - start) / distance, distance, Layers.DefaultMask))
            if (!hit.Collider.IsVolume && !observer.IsItMyChild(hit.Collider.Node)) return target.IsItMyChild(hit.Collider.Node);
        return true;
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.ChatBoard;

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        TotalDamage += damage.LostHP;
        if (damage.Kind == DamageKind.Magma) LavaDamage += damage.LostHP;
        if (_records.TryGetValue(damage.Vehicle, out var record)) record.AddDamage(damage);
        if (damage.Shooter is not { } shooter) return;
        if (_records.TryGetValue(shooter, out var shooterRecord)) shooterRecord.RecordHit();
        FirstHitSeconds = Math.Min(FirstHitSeconds, DurationSeconds);
        ShotPositions.Add(new(shooter.Node.Position.X, shooter.Node.Position.Z));
    }
}
