using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>One battle of six bots a side, and what came of it.</summary>
internal sealed class BotFight : Component, IBattleListener
{
    private const int LongestSeconds = 300, SideSize = 6;

    /// <summary>A bot that wants to get on but comes no farther than this in so many seconds hangs.</summary>
    private const float HangingMetres = 3;
    private const int HangingSeconds = 10;

    /// <summary>Metres below and above the ground at which something is wrong. Flyers hover, and some bridges are higher.</summary>
    private const float Deepest = -1, Highest = 14;

    private const float SightMetres = 280;
    private const int EarlySeconds = 15;

    private readonly Dictionary<VehicleController, (Vector3 At, int Since)> _places = [];
    private readonly Dictionary<VehicleController, BotRecord> _records = [];
    private readonly List<VehicleController> _vehicles = [];

    /// <summary>1 when side A won, -1 when side B did.</summary>
    public int Winner { get; private set; }

    /// <summary>1 when side A's bots came first, and so move, think and shoot first in every frame; -1 when side B's did.</summary>
    public int First { get; private set; }
    public int Seconds { get; private set; }
    public int FirstSight { get; private set; } = LongestSeconds;
    public int FirstHit { get; private set; } = LongestSeconds;
    public int Hanging { get; private set; }
    public int OffGround { get; private set; }
    public int InLava { get; private set; }

    /// <summary>Hit points that lava took, and all that were lost.</summary>
    public int Burnt { get; private set; }
    public int Lost { get; private set; }

    /// <summary>From where shots hit, along which lines enemies see each other early, and where bots hang or burn.</summary>
    public List<Vector2> Shots { get; } = [];
    public List<Vector2> Sights { get; } = [];
    public List<Vector2> Troubles { get; } = [];

    /// <summary>What the game had to complain of.</summary>
    public int Errors { get; private set; }

    public bool IsOver { get; private set; }

    /// <summary>It ended by a flag or a base.</summary>
    public bool HasReachedAim { get; private set; }

    /// <summary>Nobody had won when the time was up.</summary>
    public bool HasRunOut => Seconds == LongestSeconds;

    /// <summary>Of both sides. Unless others are named, it is one of each kind.</summary>
    public ImmutableArray<Tank> Models { get; init; } =
        [Tanks.Rapier, Tanks.Gecko, Tanks.Triton, Tanks.Shadow, Tanks.Draco, Tanks.Lucipher];

    public IReadOnlyCollection<BotRecord> Records => _records.Values;

    /// <summary>How well each side fights; without it, as well as all bots of the battle.</summary>
    public (BotLeague A, BotLeague B)? Leagues { get; init; }

    /// <summary>Plays a battle at full speed, without a window.</summary>
    /// <param name="player">Bots have vehicles such as its driver would meet, and fight in his league.</param>
    public static BotFight Play(Land land, int seed, Tank player, (BotLeague A, BotLeague B)? leagues = null)
    {
        using var game = GameHost.Start(new GameOptions { Seed = seed, Content = WholeGame.Content });
        var league = (BotLeague)TankManager.Instance.ResolveLeagueById(player.GetTankID());
        var fight = new BotFight
        {
            Leagues = leagues ?? (league, league),
            Models = [.. Enumerable.Range(0, SideSize).Select(_ => BotRecruiter.VehicleFor(player.Tier))],
        };
        Log.Written += (_, _, kind) => fight.Errors += kind > LogKind.Warning ? 1 : 0;
        Scenes.Root.Add(fight.On(land));
        fight.Begin(fight.Fight(land, seed));
        while (!fight.IsOver) game.Advance(1, 0.02);
        Log.Info($"{land.GetType().Name} {seed}, {player.Name}: {(fight.Winner > 0 ? "A" : "B")} won in {fight.Seconds} s");
        return fight;
    }

    /// <summary>The map with what a battle needs.</summary>
    public Node On(Land land) => new("Battle")
    {
        BattleEffects.Managers(),
        land.Build(),
        new Node("BackEndManager") { new BackEndManager() },
        new Node("GameManager") { new GameManager(), new QualityManager(), this },
    };

    public IEnumerator<Wait> Fight(Land land, int seed)
    {
        yield return Wait.Seconds(3); // the map is surveyed by then
        var groups = land.Places!.Groups.Length;
        First = seed / groups % 2 == 0 ? 1 : -1;
        Bring(seed % groups);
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
        for (; GoesOn(); Seconds++)
        {
            yield return Wait.Seconds(1);
            Look($"{land.GetType().Name} {seed}");
        }
        HasReachedAim = CtfManager.Instance!.CtfGameResult != GameResultEnum.NA;
        Winner = HasReachedAim ? WinnerByAim : Math.Sign(Left(isTeamA: true) - Left(isTeamA: false));
        IsOver = true;
    }

    private bool GoesOn()
    {
        if (Seconds >= LongestSeconds || CtfManager.Instance!.CtfGameResult != GameResultEnum.NA) return false;
        return Left(isTeamA: true) > 0 && Left(isTeamA: false) > 0;
    }

    private static int WinnerByAim
    {
        get
        {
            var haveWeWon = CtfManager.Instance!.CtfGameResult == GameResultEnum.Victory;
            return haveWeWon == GameManager.Instance!.IsMyTankInTeamA ? 1 : -1;
        }
    }

    private void Bring(int group)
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

    /// <summary>How many whole vehicles the hit points of a side would make.</summary>
    private float Left(bool isTeamA)
    {
        var side = _vehicles.Where(vehicle => vehicle.isTeamA == isTeamA && !vehicle.IsDestroyed);
        return side.Sum(static vehicle => (float)vehicle.CurrentHP / vehicle.MaxHP);
    }

    private void Look(string map)
    {
        if (Seconds < EarlySeconds && SeeEachOther()) FirstSight = Math.Min(FirstSight, Seconds);
        foreach (var vehicle in _vehicles)
        {
            if (vehicle.IsDestroyed) continue;
            var at = vehicle.Node.Position;
            if (vehicle.MyVehiclesDataInDamagedCollider != null)
            {
                InLava++;
                Troubles.Add(new(at.X, at.Z));
            }
            if (at.Y - Terrain.Active!.HeightAt(at) is < Deepest or > Highest)
            {
                OffGround++;
                Log.Info($"{map}: {vehicle.Node.Name} is off the ground at {at:0}");
            }
            var stuck = SecondsStuck(vehicle);
            _records[vehicle].Note(stuck > 2);
            if (stuck < HangingSeconds) continue;
            Hanging++;
            Troubles.Add(new(at.X, at.Z));
            if (stuck > HangingSeconds) continue;
            var tilt = Turns.Degrees(vehicle.Node.Up, Vector3.UnitY);
            Log.Info($"{map}: {vehicle.Node.Name} hangs at {at:0}, tilted {tilt:0} degrees, beside {Beside(vehicle)}");
        }
    }

    /// <summary>For how long it has wanted to get on, and has not.</summary>
    private int SecondsStuck(VehicleController vehicle)
    {
        if (vehicle.Node.Get<AITracksController>() is not { Stop: false, HasReachedPathTarget: false })
        {
            _places.Remove(vehicle);
            return 0;
        }
        var at = vehicle.Node.Position;
        var isKnown = _places.TryGetValue(vehicle, out var place);
        if (isKnown && Vector3.Distance(place.At, at) <= HangingMetres) return Seconds - place.Since;
        _places[vehicle] = (at, Seconds);
        return 0;
    }

    /// <summary>What it may hang on.</summary>
    private static string Beside(VehicleController vehicle)
    {
        const float reach = 4;
        var near = new List<Collider>();
        Rays.Around(vehicle.Node.Position + Vector3.UnitY, reach, Layers.Usual, near);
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
                if (!Sees(one, other, out var eye, out var aim)) continue;
                for (var i = 0; i <= points; i++) Sights.Add(Vector2.Lerp(new(eye.X, eye.Z), new(aim.X, aim.Z), (float)i / points));
            }
        return Sights.Count > before;
    }

    private static bool Sees(VehicleController one, VehicleController other, out Vector3 eye, out Vector3 aim)
    {
        (eye, aim) = (one.GetJointTurretPosition(), other.GetJointTurretPosition());
        var away = Vector3.Distance(eye, aim);
        if (away > SightMetres) return false;
        foreach (var hit in Rays.All(eye, (aim - eye) / away, away, Layers.Usual))
            if (!hit.Collider.IsVolume && !one.IsItMyChild(hit.Collider.Node)) return other.IsItMyChild(hit.Collider.Node);
        return true;
    }

    BattleTurn IBattleListener.Turn => BattleTurn.Board;

    void IBattleListener.VehicleHarmed(in Harm harm)
    {
        Lost += harm.Lost;
        if (harm.Kind == HarmKind.Magma) Burnt += harm.Lost;
        if (_records.TryGetValue(harm.Vehicle, out var record)) record.NoteHarm(harm);
        if (harm.Shooter is not { } shooter) return;
        if (_records.TryGetValue(shooter, out var other)) other.NoteHit();
        FirstHit = Math.Min(FirstHit, Seconds);
        Shots.Add(new(shooter.Node.Position.X, shooter.Node.Position.Z));
    }
}
