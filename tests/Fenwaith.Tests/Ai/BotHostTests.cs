using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;
using static Fenwaith.Tests.LobbyActions;

namespace Fenwaith.Tests;

/// <summary>Battles with a bot host and players on the same server. The last client is always the bot host.</summary>
[ExpectsErrors(LobbyWorld.NoAccountsError, LobbyWorld.NoSoundsError, LobbyWorld.NoShellsError)]
[Trait("Category", "Slow")]
public sealed class BotHostTests
{
    [Fact]
    public void Bot_host_fills_a_room_and_leaves_a_slot_for_another_player()
    {
        using var world = new LobbyWorld(3, hasBotHost: true);
        world.EnterLobby(0);
        world.AdvanceUntil(IsNearlyFull, maxSeconds: 25, playerIndex: 0);
        world.EnterLobby(1);
        world.AdvanceUntil(IsInBattle, maxSeconds: 10);
        world.Advance(1);
        Assert.Single(world.QueryAll(GetStartingList).Distinct());
        Assert.Equal([0, 0, 10], world.QueryAll(CountBots));
        Assert.Equal([12, 12, 12], world.QueryAll(CountVehicles));
    }

    [Fact]
    public void Players_host_the_bots_themselves_if_the_bot_host_leaves_before_the_battle()
    {
        using var world = new LobbyWorld(2, hasBotHost: true);
        world.EnterLobby(0);
        world.AdvanceUntil(HasBots, maxSeconds: 10);
        world.Quit(1);
        world.AdvanceUntil(IsInBattle, maxSeconds: 20);
        Assert.Equal([11], world.QueryAll(CountBots));
    }

    [Fact]
    public void Players_add_the_missing_bots_if_the_bot_host_is_too_slow()
    {
        using var world = new LobbyWorld(3, hasBotHost: true);
        for (var i = 0; i < 2; i++) world.EnterLobby(i);
        world.AdvanceUntil(IsNearlyFull, maxSeconds: 25, playerIndex: 0);
        world.Advance(30, frozenPlayerIndex: 2);
        world[2].RunFrame(30);
        world.AdvanceUntil(IsInBattle, maxSeconds: 5);
        world.Advance(1);
        Assert.Equal(10, world.QueryAll(CountBots).Sum());
    }

    [Fact]
    public void Bot_host_reconnects_after_a_server_outage()
    {
        using var world = new LobbyWorld(2, hasBotHost: true);
        world.Advance(5);
        world.IsServerRunning = false;
        world.Advance(60);
        world.IsServerRunning = true;
        world.Advance(15);
        world.EnterLobby(0);
        world.AdvanceUntil(IsInBattle, maxSeconds: 30);
        Assert.Equal([0, 11], world.QueryAll(CountBots));
    }

    [Fact]
    public void Bot_host_fights_a_whole_battle_and_looks_for_the_next_one()
    {
        using var world = new LobbyWorld(2, hasBotHost: true, hasContent: true);
        world.EnterLobby(0);
        world.AdvanceUntil(IsFighting, maxSeconds: 60);
        Assert.Equal([1, 1], world.QueryAll(CountPlayers)); // the host's own vehicle is a bot too
        world[1].Invoke(DestroyTeam, !world[0].Evaluate(IsInTeamA)); // the bot host destroys the player's enemies, so that the player wins
        world.AdvanceUntil(IsAtResults, maxSeconds: 600, playerIndex: 0);
        Assert.Equal(GameResultEnum.Victory, world[0].Evaluate(GetResult));
        world.AdvanceUntil(IsInHostLobby, maxSeconds: 30, playerIndex: 1);
        world[0].Invoke(EnterNextBattle);
        world.AdvanceUntil(IsFighting, maxSeconds: 60);
        Assert.Equal([0, 11], world.QueryAll(CountHostedBots));
        world.Quit(1); // the bot host leaves in the middle of the battle
        world.Advance(10);
        Assert.Equal((false, 11), (world[0].Evaluate(IsOver), world[0].Evaluate(CountHostedBots)));
    }

    [Fact]
    public void Bot_host_uses_the_region_chosen_by_its_operator()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        GameNetwork.Net = new MemoryNet(seed: 1); // a network without a server
        Scenes.Load(AppConstant.SceneMenuAI);
        game.Advance(1.5);
        // Goes back from the first region to the last one in the list.
        Scenes.Find(UiText.Region.Name)!.Find("Previous")!.Get<Button>()!.Clicked!();
        game.Press(Key.Enter);
        game.Advance(2);
        Assert.Equal((AppConstant.SceneLobbyAI, "us"), (Scenes.Name, Preferences.GetText(GameProperties.PreferredRegionSetting)));
    }

    [Fact]
    public void Bot_host_menu_keeps_the_operators_choices()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        GameNetwork.Net = new MemoryNet(seed: 1); // a network without a server
        Scenes.Load(AppConstant.SceneMenuAI);
        game.Advance(1.5);
        Click(UiText.Vehicle.Name, "Next");
        Click("OnlyOne", "Switch");
        Click(UiText.Vehicle.Name, "Previous"); // selects "any vehicle" again, which must not reset the "only one" switch
        Click(UiText.Vehicle.Name, "Next");
        game.Press(Key.Enter);
        game.Advance(2);
        Assert.Equal(AppConstant.SceneLobbyAI, Scenes.Name);
        game.Press(Key.Escape);
        game.Advance(2);
        Assert.Equal(AppConstant.SceneMenuAI, Scenes.Name);
        Assert.True(Scenes.Find("OnlyOne")!.Find("Switch")!.Get<ToggleSwitch>()!.IsOn);
        Assert.True(BotHostSettings.Current.BotsDriveSelectedVehicle);

        static void Click(string rowName, string buttonName) => Scenes.Find(rowName)!.Find(buttonName)!.Get<Button>()!.Clicked!();
    }

    [Fact]
    public void Bot_host_starts_by_itself_only_when_its_operator_has_stopped_choosing()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        GameNetwork.Net = new MemoryNet(seed: 1); // a network without a server
        Scenes.Load(AppConstant.SceneMenuAI);
        game.Advance(50);
        game.Press(Key.Right); // selects the next vehicle
        game.Advance(50);
        Assert.Equal(AppConstant.SceneMenuAI, Scenes.Name);
        game.Advance(15);
        Assert.Equal(AppConstant.SceneLobbyAI, Scenes.Name);
    }

    [Theory]
    [InlineData("10202", 10202, "HUNTER")]
    [InlineData("10999", 10101, "Tank Id not found")]
    [InlineData("Hunter", 10101, "Enter Tank Id")]
    [InlineData("", 0, "Matched to players")]
    public void Bot_vehicle_can_be_chosen_by_typing_its_number(string typedId, int expectedTankId, string expectedLabel)
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        Scenes.Load(AppConstant.SceneMenuAI);
        game.Advance(1.5);
        var menu = Scenes.Find("BotHost")!.Get<MenuAiManager>()!;
        foreach (var text in new[] { "10105", typedId })
        {
            menu.VehicleIdEntry.Focus();
            if (text == "") game.Press(Key.Backspace);
            else game.Type(text);
            game.Advance(0.1);
        }
        Assert.Equal((expectedTankId, expectedLabel), (BotHostSettings.Current.SelectedTankId, menu.VehicleNameLabel.Text));
    }

    private static bool IsNearlyFull() => GameNetwork.RoomPlayerCount >= 7;
    private static bool HasBots() => GameNetwork.Bots.Records.Length > 0;
    private static bool IsFighting() => GameManager.IsReady && GameManager.Instance!.IsGameStarted;
    private static bool IsAtResults() => Scenes.Name == AppConstant.SceneGameResults;
    private static bool IsInHostLobby() => Scenes.Name == AppConstant.SceneLobbyAI;
    private static bool IsOver() => GameManager.Instance!.IsGameOver;
    private static void EnterNextBattle() => GameScenes.LoadLobby();
    private static GameResultEnum GetResult() => GameStats.Instance.GameResult;
    private static int CountPlayers() => GameManager.Instance!.Vehicles.All.Count(static vehicle => !vehicle.IsBot);
    private static int CountHostedBots() => GameManager.Instance!.Vehicles.All.Count(static vehicle => vehicle.IsAI);

    private static bool IsInTeamA() => GameManager.Instance!.IsMyTankInTeamA;

    private static void DestroyTeam(bool isTeamA)
    {
        foreach (var vehicle in GameManager.Instance!.Vehicles.FindLiving().Where(vehicle => vehicle.isTeamA == isTeamA))
            GameManager.Instance.Damage.HitByHazard(vehicle, vehicle.CurrentHP, DamageKind.Mine);
    }
}
