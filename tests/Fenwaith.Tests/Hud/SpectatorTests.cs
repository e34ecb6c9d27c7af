using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class SpectatorTests
{
    private static WindowConfirmQuitGame Question => Scenes.Find<WindowConfirmQuitGame>("WindowConfirmQuitGame")!;

    [Fact]
    public void Keys_send_team_messages_and_switch_the_watched_player()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var battle = RoomBattle.Battle;
        var hud = GameGuiManager.Instance!.gameHudController;
        var board = ChatBoardManager.Instance!;

        world.Press(Key.T);
        world.Press(Key.Digit2);
        Assert.Contains("Attack!", board.chatMessages[0].Text, StringComparison.Ordinal);
        Assert.False(hud.chatButtons!.IsOn);
        world.Press(Key.T);
        world.Press(Key.Digit8);
        Assert.False(board.Node.IsOn);
        world.Press(Key.T);
        Assert.True(board.Node.IsOn && hud.commandsButton!.IsOn);
        world.Press(Key.T);
        world.Press(Key.Escape);
        Assert.False(hud.chatButtons.IsOn || battle.IsActiveWindowGameMenu());

        var own = battle.GetMyTankController()!;
        var bubble = own.Shield!.Get<ShieldController>()!.renderer!;
        own.ActivateMyShield();
        world.Advance(0.1);
        Assert.True(bubble.IsLive);
        battle.ActivateSniper();
        world.Advance(0.1);
        Assert.False(bubble.IsLive); // hidden, because the scope's camera is inside the shield
        own.DestroyTank();
        world.Advance(0.1);
        Assert.True(hud.onKillSPectate!.IsOn);
        Assert.False(battle.IsActiveSniper || hud.fireButton!.IsOn || hud.commandsButton!.IsOn);
        Assert.StartsWith(own.NickName, hud.spectatedTankistInfo!.Text, StringComparison.Ordinal);
        world.Press(Key.Space);
        var watched = battle.GetAllTankControllers().Find(tank => tank.CameraTarget == battle.playerCamera!.Target)!;
        Assert.True(watched != own && !watched.IsEnemy);
        Assert.StartsWith(watched.NickName, hud.spectatedTankistInfo.Text, StringComparison.Ordinal);
        world.Press(Key.Escape);
        world.Advance(0.3);
        Scenes.Find<PanelOptionsuUI>("Options")!.OnClickQuit(); // spectators use the same menu
        world.Advance(0.5);
        Assert.Equal(Words.StayToBePaid, Question.Reason.Text);
        Assert.False(battle.GameQuited);
        world.Press(Key.Escape); // closes the prompt, so the player stays in the battle
        world.Advance(0.3);
        Assert.False(battle.GameQuited || WindowManager.IsActiveWindowGameMenuOrOptions);
        hud.OnClickQuitButton();
        Question.OnClickExitButton();
        Assert.True(battle.GameQuited);
    }

    [Fact]
    public void Spectator_can_use_buttons_and_turn_or_zoom_the_camera_with_the_mouse()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var (battle, game) = (RoomBattle.Battle, world.Game);
        battle.GetMyTankController()!.DestroyTank();
        world.Advance(0.5);
        var (view, watched) = (battle.playerCamera!, battle.playerCamera!.Target);
        game.MovePointer(new(Screen.Width / 2f, Screen.Height / 2f));
        game.PressPointer();
        world.Advance(0.1);
        var heading = view.Node.Forward;
        game.MoveCapturedPointer(new(300, 0));
        world.Advance(0.1);
        Assert.True(Rotations.DegreesBetween(heading, view.Node.Forward) > 5);
        Assert.Same(watched, view.Target);
        game.ReleasePointer();
        var distance = UserSettings.Instance.CameraDistance;
        game.Scroll(1);
        world.Advance(0.1);
        Assert.True(UserSettings.Instance.CameraDistance < distance);
        game.Tap(Words.NextPlayer.Name);
        Assert.NotSame(watched, view.Target);
        Assert.False(battle.GameQuited);
        game.Tap(Words.Leave.Name);
        Question.OnClickExitButton();
        Assert.True(battle.GameQuited);
    }

    [Theory]
    [InlineData("EN")]
    [InlineData("RU")]
    public void Button_texts_fit_in_every_language(string language)
    {
        using var world = new RoomBattle();
        UserSettings.Instance.Translation = language;
        world.Until(RoomBattle.IsFighting, atMost: 30);
        world.Press(Key.Escape);
        world.Advance(0.5);
        AssertWordsFit(); // texts of the battle menu
        world.Press(Key.Escape);
        RoomBattle.Battle.GetMyTankController()!.DestroyTank();
        world.Advance(0.1);
        AssertWordsFit(); // texts that spectators see
        GameGuiManager.Instance!.gameHudController.OnClickQuitButton();
        world.Advance(0.3);
        AssertWordsFit(); // texts of the prompt that asks whether to leave the battle
        Question.OnClickExitButton();
        world.Until(static () => Scenes.Name == AppConstant.SceneGameResults, atMost: 10);
        world.Advance(0.1);
        AssertWordsFit();
    }

    private static void AssertWordsFit()
    {
        var looks = new List<ButtonLook>();
        Scenes.Root.GetBelow(looks);
        looks.RemoveAll(static look => !look.Node.IsLive || look.Label.Text == "");
        Assert.NotEmpty(looks);
        Assert.Empty(looks.Where(IsTooNarrow).Select(static look => look.Label.Text));

        static bool IsTooNarrow(ButtonLook look)
        {
            var words = look.Label.Node.Area;
            var button = look.Node.Area;
            return words.Corner(0).X < button.Corner(0).X || words.Corner(2).X > button.Corner(2).X;
        }
    }

    [Fact]
    public void Destroyed_player_sees_their_wreck_and_then_a_living_friend()
    {
        using var field = new Battlefield(hasView: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        var wreck = field.AddVehicle(Tanks.Mosquito, 520, isMine: false);
        var friend = field.AddVehicle(Tanks.Bertha, 540, isMine: false);
        var ahead = field.AddVehicle(Tanks.Bertha, z: 210, isMine: false, isTeamA: false);
        field.Begin(own, wreck, friend, ahead);
        field.FollowWithCamera(own);
        wreck.DestroyTank();
        field.Advance(0.1);
        Assert.Equal(ahead, field.PlayerView.NearestTankToOTM);
        own.DestroyTank();
        own.Node.Position += new Vector3(8, 0, -12); // an explosion throws the wreck away
        field.Advance(2);
        Assert.Equal(own.CameraTarget, field.PlayerView.Target);
        var seen = Scenes.MainCamera!.ToView(own.TargetLockPoint!.Position);
        Assert.True(seen is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 }, "the player's wreck isn't visible");
        field.Advance(2);
        Assert.Equal(friend.CameraTarget, field.PlayerView.Target);
    }

    [Fact]
    public void Camera_descends_after_a_flying_vehicle_explodes_but_the_damage_number_stays_in_the_air()
    {
        using var field = new Battlefield(hasView: true);
        VehicleController[] machines = [.. Enumerable.Range(0, 8).Select(i => field.AddVehicle(Tanks.Gadfly, 440 + 15 * i, isMine: false))];
        field.Begin(machines);
        foreach (var machine in machines) machine.Node.Position += new Vector3(0, 3, 0);
        field.FollowWithCamera(machines[0]);
        field.Advance(1);
        var (eye, label) = (field.PlayerView.Node.Position.Y, machines[0].CameraTarget!.Position.Y);
        foreach (var machine in machines) machine.DestroyTank();
        var burst = machines.First(static machine => !machine.lod0_wreck!.IsOn);
        field.FollowWithCamera(burst);
        field.Advance(3);
        Assert.Equal(eye - 3, field.PlayerView.Node.Position.Y, tolerance: 0.1f);
        Assert.Equal(label, burst.CameraTarget!.Position.Y, tolerance: 0.01f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_players_destroyed_before_the_end_of_the_battle_become_spectators(bool isOver)
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        var friend = field.AddVehicle(Tanks.Reaper, x: 530, isMine: false);
        field.Begin(own, friend);
        field.Battle.SetupMyTank(own);
        if (isOver) field.Battle.GameOverFromPropsChange(GameResultEnum.Victory);
        own.DestroyTank();
        field.Advance(0.5);
        Assert.Equal(!isOver, GameGuiManager.Instance!.gameHudController.onKillSPectate!.IsOn);
    }
}
