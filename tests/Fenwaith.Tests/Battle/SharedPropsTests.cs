using Fenwaith.Content;
using Fenwaith.Game;
using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>Trees, mines and other objects of the map must be in the same state for all players.</summary>
[Trait("Category", "Slow")]
public sealed class SharedPropsTests
{
    private const int TankId = 10101;

    private static readonly Vector3 _jumpPadPosition = new(500, 5, 468);

    [Fact]
    public void Fallen_objects_lie_the_same_way_for_all_players_and_stop_no_shots()
    {
        using var match = new Match([TankId, TankId, TankId], latePlayerCount: 1);
        match[0].Invoke(AddProps);
        match[1].Invoke(AddProps);
        match.AdvanceUntil(0, IsStarted, maxSeconds: 40);
        Assert.Equal(("Pillar", "Pillar"), (match[0].Evaluate(FindShellObstacle), match[1].Evaluate(FindShellObstacle)));
        match[0].Invoke(PressKey, "W");
        match.AdvanceUntil(0, IsPillarDown, maxSeconds: 8);
        match[0].Invoke(ReleaseKey, "W");
        match.Advance(2);
        Assert.Equal("", match[0].Evaluate(FindShellObstacle) + match[1].Evaluate(FindShellObstacle));
        Assert.Equal(match[0].Evaluate(DescribeProps), match[1].Evaluate(DescribeProps));
        Assert.Contains("Fence stands", match[1].Evaluate(DescribeProps));
        match[1].Invoke(KnockPillarOver); // Bob's game knocks over the same pillar a moment after Ann's
        match[1].Invoke(KnockTreeOver);
        match.Advance(2);
        Assert.Equal(match[0].Evaluate(DescribeProps), match[1].Evaluate(DescribeProps));
        Assert.Empty(match.Refusals);

        match[2].Invoke(EnterBattle);
        match[2].Invoke(AddProps);
        match.Advance(1);

        // A player who joins later sees the fallen tree, but no remains of the pillar.
        Assert.Equal("Fence stands, " + match[0].Evaluate(DescribeTree), match[2].Evaluate(DescribeProps));
    }

    [Theory]
    [InlineData(10101)]
    [InlineData(10104)] // a walking robot
    [InlineData(10105)] // a flyer
    public void Vehicle_that_uses_a_jump_pad_is_never_shown_between_start_and_destination(int tankId)
    {
        using var match = new Match([tankId, TankId]);
        match[0].Invoke(AddJumpPad);
        match[1].Invoke(AddJumpPad);
        match[1].Invoke(SendRocketAfterAnn);
        match[0].Invoke(PressKey, "W");
        for (var steps = 0; !match[0].Evaluate(HasAnnJumped); steps++)
        {
            Assert.True(steps < 200, "The vehicle hasn't reached the jump pad, or the pad doesn't work.");
            match.Advance(0.05);
        }
        match[0].Invoke(ReleaseKey, "W");
        for (var steps = 0; steps < 60; steps++)
        {
            match.Advance(0.05);
            var (position, shownPosition) = (match[0].Evaluate(GetAnnsPosition), match[1].Evaluate(GetAnnsPosition));
            var isAtEitherEnd = Vector3.Distance(position, shownPosition) < 12 || Vector3.Distance(_jumpPadPosition, shownPosition) < 12;
            Assert.True(
                isAtEitherEnd || match[1].Evaluate(IsAnnHidden),
                $"Ann is at {position}, but is shown at {shownPosition} after {steps} steps.");
        }
        match.AssertSameVehicles(maxMetres: 1, maxDegrees: 5);
        Assert.True(match[1].Evaluate(HasRocketLostAnn));
    }

    [Fact]
    public void Forged_jump_without_a_jump_pad_does_not_hide_a_vehicle()
    {
        using var match = new Match([TankId, TankId]);
        Assert.False(match[1].Evaluate(IsAnnHidden));
        match[0].Invoke(SendJump);
        match.Advance(0.3);
        Assert.False(match[1].Evaluate(IsAnnHidden));
    }

    /// <summary>In another player's game, a remote vehicle may miss a mine that the vehicle has hit in its owner's game.</summary>
    [Fact]
    public void Mine_under_a_bot_explodes_for_all_players()
    {
        using var match = new Match([TankId, TankId, TankId], latePlayerCount: 1, botHosts: [0]);
        match.AdvanceUntil(0, IsStarted, maxSeconds: 40);
        var hostPlayer = match[0].Evaluate(HasBot) ? 0 : 1;
        match[1 - hostPlayer].Invoke(LayMineFarAway);
        match[hostPlayer].Invoke(LayMineBelowBot);
        match.Advance(2);
        Assert.Equal((true, true), (match[0].Evaluate(IsMineGone), match[1].Evaluate(IsMineGone)));
        match[2].Invoke(EnterBattle);
        match[2].Invoke(LayMineFarAway);
        match.Advance(0.2);
        Assert.True(match[2].Evaluate(IsMineGone)); // the mine is also gone for a player who arrives later
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Objects_broken_while_offline_are_broken_for_all_after_reconnecting()
    {
        using var match = new Match([TankId, TankId], prepareGame: AddPropsAndMine);
        match[0].Invoke(CutConnection);
        match[0].Invoke(KnockTreeOver);
        match.Advance(4.6);
        match[0].Invoke(SetOffMine); // the mine is still beeping when the player reconnects
        match.AdvanceUntil(0, IsReconnecting, maxSeconds: 15);
        match.Advance(8);
        Assert.Equal((match[0].Evaluate(DescribeTree), true), (match[1].Evaluate(DescribeTree), match[1].Evaluate(IsMineGone)));
        Assert.Empty(match.Refusals);
    }

    private static void AddPropsAndMine()
    {
        AddProps();
        LayMineFarAway();
    }

    private static void SetOffMine() => MineList.Instance!.Mines[0].DetectMine(OwnVehicle.tankNetwork);
    private static bool HasBot() => Battle.Vehicles.All.Exists(static vehicle => vehicle.IsAI);
    private static void LayMineFarAway() => LayMine(new(500, 300, 500));
    private static void LayMineBelowBot() => LayMine(Battle.Vehicles.All.First(static vehicle => vehicle.IsAI).Node.Position);
    private static bool IsMineGone() => MineList.Instance!.Mines[0].IsGone;

    private static void LayMine(Vector3 position)
    {
        var mine = Library.Find<Template>("PROPS/Mine")!.Instantiate(position, Quaternion.Identity);
        Scenes.Root.Add(new Node("Mines") { new MineList { Mines = [mine.Get<MineController>()!] } });
    }

    private static RocketShell? _rocket;

    /// <summary>Fires a rocket at Ann's vehicle that is too slow ever to reach it.</summary>
    private static void SendRocketAfterAnn()
    {
        _rocket = (RocketShell)PoolManager.Instance.GetPooledShell(ShellType.rocket)!;
        var tube = new Node("Tube", position: OwnVehicle.Node.Position + new Vector3(0, 20, 0));
        _rocket.Setup(OwnVehicle, tube, speed: 1, AnnsVehicle.LockPosition);
        _rocket.Guide(AnnsVehicle);
    }

    private static bool HasRocketLostAnn() => _rocket is { targetVehicle: null };
    private static void SendJump() => OwnVehicle.Network!.Calls!.SendTeleport(OwnVehicle.Node.Position);

    private static void AddJumpPad()
    {
        Scenes.Root.Add(new Node("Bots") { new AIManager() });
        var jumpPad = TeleportPad.Build(0x808080);
        jumpPad.Position = _jumpPadPosition;
        Scenes.Root.Add(jumpPad);
    }

    private static VehicleController AnnsVehicle => Battle.Vehicles.FindByPlayerId(1)!;
    private static bool HasAnnJumped() => Vector3.Distance(AnnsVehicle.Node.Position, _jumpPadPosition) > 50;
    private static Vector3 GetAnnsPosition() => AnnsVehicle.Node.Position;
    private static bool IsAnnHidden() => AnnsVehicle.IsCulled;

    private static void AddProps()
    {
        var fence = PlaceProp(FallingProps.BuildFence(), new(560, 5, 470));
        var pillar = PlaceProp(FallingProps.BuildStele(), new(500.4f, 5, 465));
        var tree = PlaceProp(FallingProps.BuildYoungFir(), new(540, 5, 470));
        Scenes.Root.Add(new Node("Breakables") { new BreakableList { Breakables = [fence, pillar, tree] } });

        static Breakable PlaceProp(Node prop, Vector3 position)
        {
            prop.Position = position;
            Scenes.Root.Add(prop);
            return prop.Get<Breakable>()!;
        }
    }

    private static void KnockPillarOver() => BreakableList.Instance!.ReportBroken(Scenes.Find("Pillar")!.Get<Breakable>()!, heading: 90);

    private static void KnockTreeOver()
    {
        var tree = Scenes.Find("Tree")!.Get<Breakable>()!;
        tree.Break(heading: 30);
        BreakableList.Instance!.ReportBroken(tree, heading: 30);
    }

    private static bool IsPillarDown() => Scenes.Find("Pillar") is not { Up.Y: > 0.3f };

    /// <summary>
    /// Returns the name of the object that stops a shell fired at the pillar's position, or an empty string if the shell flies on.
    /// </summary>
    private static string FindShellObstacle()
    {
        var isHit = Rays.Raycast(new(490, 7, 465), Vector3.UnitX, 20, GameLayers.ShellMask, out var hit);
        return isHit ? hit.Collider.Node.Name : "";
    }

    private static string DescribeProps() =>
        string.Join(", ", new[] { "Pillar", "Fence", "Tree" }.Select(Scenes.Find).OfType<Node>().Select(DescribeProp));

    private static string DescribeTree() => DescribeProp(Scenes.Find("Tree")!);

    private static string DescribeProp(Node prop)
    {
        if (prop.Up.Y > 0.99f) return $"{prop.Name} stands";
        return string.Create(CultureInfo.InvariantCulture, $"{prop.Name} points to {prop.Up.X:0.000} {prop.Up.Z:0.000}");
    }
}
