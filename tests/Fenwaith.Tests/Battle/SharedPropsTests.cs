using Fenwaith.Content;
using Fenwaith.Game;
using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>Trees, mines and other objects of the map must be in the same state for all players.</summary>
[Trait("Category", "Slow")]
public sealed class SharedPropsTests
{
    private const int TankId = 10101;

    private static readonly Vector3 _padPosition = new(500, 5, 468);

    [Fact]
    public void Fallen_objects_lie_the_same_way_for_all_players_and_stop_no_shots()
    {
        using var match = new Match([TankId, TankId, TankId], late: 1);
        match[0].Do(AddProps);
        match[1].Do(AddProps);
        match.Until(0, IsStarted, atMost: 40);
        Assert.Equal(("Pillar", "Pillar"), (match[0].Ask(ShellObstacle), match[1].Ask(ShellObstacle)));
        match[0].Do(PressKey, "W");
        match.Until(0, IsPillarDown, atMost: 8);
        match[0].Do(ReleaseKey, "W");
        match.Advance(2);
        Assert.Equal("", match[0].Ask(ShellObstacle) + match[1].Ask(ShellObstacle));
        Assert.Equal(match[0].Ask(FallenProps), match[1].Ask(FallenProps));
        Assert.Contains("Fence stands", match[1].Ask(FallenProps));
        match[1].Do(KnockPillarOver); // Bob reports the same pillar a moment after Ann
        match[1].Do(FellTree);
        match.Advance(2);
        Assert.Equal(match[0].Ask(FallenProps), match[1].Ask(FallenProps));
        Assert.Empty(match.Refusals);

        match[2].Do(EnterBattle);
        match[2].Do(AddProps);
        match.Advance(1);

        // A player who arrives later finds the fallen tree, but no remains of the pillar.
        Assert.Equal("Fence stands, " + match[0].Ask(FallenTree), match[2].Ask(FallenProps));
    }

    [Theory]
    [InlineData(10101)]
    [InlineData(10104)] // a walker
    [InlineData(10105)] // a flyer
    public void Vehicle_that_uses_a_jump_pad_is_never_shown_between_start_and_destination(int tank)
    {
        using var match = new Match([tank, TankId]);
        match[0].Do(AddJumpPad);
        match[1].Do(AddJumpPad);
        match[1].Do(SendRocketAfterAnn);
        match[0].Do(PressKey, "W");
        for (var steps = 0; !match[0].Ask(HasJumped); steps++)
        {
            Assert.True(steps < 200, "The vehicle hasn't reached the jump pad, or the pad doesn't work.");
            match.Advance(0.05);
        }
        match[0].Do(ReleaseKey, "W");
        for (var steps = 0; steps < 60; steps++)
        {
            match.Advance(0.05);
            var (place, seen) = (match[0].Ask(AnnsPosition), match[1].Ask(AnnsPosition));
            var isAtAnEnd = Vector3.Distance(place, seen) < 12 || Vector3.Distance(_padPosition, seen) < 12;
            Assert.True(
                isAtAnEnd || match[1].Ask(IsAnnHidden),
                $"Ann is at {place}, but is shown at {seen} after {steps} steps.");
        }
        match.AssertSameVehicles(metres: 1, degrees: 5);
        Assert.True(match[1].Ask(HasRocketLostAnn));
    }

    [Fact]
    public void Forged_jump_without_a_jump_pad_does_not_hide_a_vehicle()
    {
        using var match = new Match([TankId, TankId]);
        Assert.False(match[1].Ask(IsAnnHidden));
        match[0].Do(SendJump);
        match.Advance(0.3);
        Assert.False(match[1].Ask(IsAnnHidden));
    }

    /// <summary>In the other players' games, a remote vehicle may miss a mine that the real vehicle has hit.</summary>
    [Fact]
    public void Mine_under_a_bot_explodes_for_all_players()
    {
        using var match = new Match([TankId, TankId, TankId], late: 1, botHosts: [0]);
        match.Until(0, IsStarted, atMost: 40);
        var host = match[0].Ask(HasBot) ? 0 : 1;
        match[1 - host].Do(LayMineFarAway);
        match[host].Do(LayMineBelowBot);
        match.Advance(2);
        Assert.Equal((true, true), (match[0].Ask(IsMineGone), match[1].Ask(IsMineGone)));
        match[2].Do(EnterBattle);
        match[2].Do(LayMineFarAway);
        match.Advance(0.2);
        Assert.True(match[2].Ask(IsMineGone)); // the mine is also gone for a player who arrives later
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Objects_broken_while_offline_are_broken_for_all_after_reconnecting()
    {
        using var match = new Match([TankId, TankId], furnish: AddPropsAndMine);
        match[0].Do(CutConnection);
        match[0].Do(FellTree);
        match.Advance(4.6);
        match[0].Do(SetOffMine); // the mine is still beeping when the player reconnects
        match.Until(0, IsReconnecting, atMost: 15);
        match.Advance(8);
        Assert.Equal((match[0].Ask(FallenTree), true), (match[1].Ask(FallenTree), match[1].Ask(IsMineGone)));
        Assert.Empty(match.Refusals);
    }

    private static void AddPropsAndMine()
    {
        AddProps();
        LayMineFarAway();
    }

    private static void SetOffMine() => MineList.Instance!.Mines[0].DetectMine(Own.tankNetwork);
    private static bool HasBot() => Battle.GetAllTankControllers().Exists(static tank => tank.IsAI);
    private static void LayMineFarAway() => LayMine(new(500, 300, 500));
    private static void LayMineBelowBot() => LayMine(Battle.GetAllTankControllers().First(static tank => tank.IsAI).Node.Position);
    private static bool IsMineGone() => MineList.Instance!.Mines[0].IsGone;

    private static void LayMine(Vector3 place)
    {
        var mine = Library.Find<Template>("PROPS/Mine")!.Instantiate(place, Quaternion.Identity);
        Scenes.Root.Add(new Node("Mines") { new MineList { Mines = [mine.Get<MineController>()!] } });
    }

    private static RocketShell? _rocket;

    /// <summary>Fires a rocket at Ann's vehicle that is too slow ever to reach it.</summary>
    private static void SendRocketAfterAnn()
    {
        _rocket = (RocketShell)PoolManager.Instance.GetPooledShell(ShellType.rocket)!;
        _rocket.Setup(Own, new Node("Tube", at: Own.Node.Position + new Vector3(0, 20, 0)), speed: 1, Ann);
    }

    private static bool HasRocketLostAnn() => _rocket is { targetVehicle: null };
    private static void SendJump() => Own.tankNetwork!.SendEventTeleport(Own.Node.Position);

    private static void AddJumpPad()
    {
        Scenes.Root.Add(new Node("Bots") { new AIManager() });
        var pad = TeleportPad.Build(0x808080);
        pad.Position = _padPosition;
        Scenes.Root.Add(pad);
    }

    private static VehicleController Ann => Battle.GetTankControllerByPlayerId(1)!;
    private static bool HasJumped() => Vector3.Distance(Ann.Node.Position, _padPosition) > 50;
    private static Vector3 AnnsPosition() => Ann.Node.Position;
    private static bool IsAnnHidden() => Ann.IsCulled;

    private static void AddProps()
    {
        var fence = Stand(FallingProps.Fence(), new(560, 5, 470));
        var pillar = Stand(FallingProps.Stele(), new(500.4f, 5, 465));
        var tree = Stand(FallingProps.YoungFir(), new(540, 5, 470));
        Scenes.Root.Add(new Node("Breakables") { new BreakableList { Breakables = [fence, pillar, tree] } });

        static Breakable Stand(Node thing, Vector3 at)
        {
            thing.Position = at;
            Scenes.Root.Add(thing);
            return thing.Get<Breakable>()!;
        }
    }

    private static void KnockPillarOver() => BreakableList.Instance!.ReportBroken(Scenes.Find("Pillar")!.Get<Breakable>()!, heading: 90);

    private static void FellTree()
    {
        var tree = Scenes.Find("Tree")!.Get<Breakable>()!;
        tree.Break(heading: 30);
        BreakableList.Instance!.ReportBroken(tree, heading: 30);
    }

    private static bool IsPillarDown() => Scenes.Find("Pillar") is not { Up.Y: > 0.3f };

    /// <summary>Returns the name of the object that stops a shell fired at the pillar's position, or an empty text.</summary>
    private static string ShellObstacle()
    {
        var isHit = Rays.Raycast(new(490, 7, 465), Vector3.UnitX, 20, GameLayerUtils.GetShellRaycastLayerMask(), out var hit);
        return isHit ? hit.Collider.Node.Name : "";
    }

    private static string FallenProps() =>
        string.Join(", ", new[] { "Pillar", "Fence", "Tree" }.Select(Scenes.Find).OfType<Node>().Select(Describe));

    private static string FallenTree() => Describe(Scenes.Find("Tree")!);

    private static string Describe(Node thing)
    {
        if (thing.Up.Y > 0.99f) return $"{thing.Name} stands";
        return string.Create(CultureInfo.InvariantCulture, $"{thing.Name} points to {thing.Up.X:0.000} {thing.Up.Z:0.000}");
    }
}
