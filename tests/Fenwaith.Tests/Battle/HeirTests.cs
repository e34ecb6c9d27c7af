using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Bots whose player has gone fight on, whenever he goes.</summary>
[ExpectsErrors(Ports.Refused)]
public sealed class HeirTests
{
    [Theory]
    [InlineData(0)] // the bots are just coming
    [InlineData(0.1)]
    [InlineData(3)]
    public void All_bots_drive_when_the_players_who_brought_them_leave_before_the_start(double seconds)
    {
        using var world = new LobbyWorld(3, hasContent: true);
        for (var i = 0; i < 3; i++) world.Play(i);
        world.Until(IsOpen, atMost: 60);
        world.Advance(seconds);
        for (var i = 2; i >= 0; i--)
            if (world[i].Ask(LobbySide.CountBots) > 0) world.Quit(i);
        world.Until(IsFighting, atMost: 60);
        world.Advance(4);
        world[0].Do(Remember);
        world.Advance(12);
        Assert.Equal("9 of 9", world[0].Ask(CountDriving));
        Assert.Empty(world.Refusals);
    }

    [Fact]
    public void Others_drive_the_bots_of_a_player_while_his_game_stands_still()
    {
        using var world = new LobbyWorld(2, hasContent: true);
        for (var i = 0; i < 2; i++) world.Play(i);
        world.Until(IsFighting, atMost: 60);
        Assert.Equal([5, 5], world.Ask(CountOwnBots));
        world.Advance(17, asleep: 1); // his line is as good as before
        Assert.True(world[0].Ask(LobbySide.HasCompany));
        world[1].Step(17);
        world.Advance(1);
        Assert.Equal([10, 0], world.Ask(CountOwnBots));
        var seen = world.Ask(Places);
        Assert.All(seen[0].Zip(seen[1], Vector3.Distance), static metres => Assert.InRange(metres, 0, 5));
        Assert.Empty(world.Refusals);
    }

    private static Dictionary<VehicleController, Vector3> _places = [];

    private static bool IsOpen() => GameManager.IsReady;
    private static bool IsFighting() => GameManager.IsReady && GameManager.Instance!.IsGameStarted;

    private static int CountOwnBots() => GameManager.Instance!.GetAllTankControllers().Count(static tank => tank.IsAI);

    private static Vector3[] Places() =>
        [.. GameManager.Instance!.GetAllTankControllers().OrderBy(static tank => tank.PlayerId).Select(static tank => tank.Node.Position)];

    private static void Remember() => _places = GameManager.Instance!.GetAllTankControllers()
        .Where(static tank => tank is { isMine: false, NickName: not ("Ann" or "Bob" or "Cid") })
        .ToDictionary(static tank => tank, static tank => tank.Node.Position);

    private static string CountDriving() => $"{_places.Count(static place => HasLeft(place.Key, place.Value))} of {_places.Count}";

    private static bool HasLeft(VehicleController tank, Vector3 place) =>
        tank.IsDestroyed || Vector3.Distance(tank.Node.Position, place) > 2;
}
