using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class SpectatorTests
{
    private static WindowConfirmQuitGame QuitPrompt => Scenes.Find<WindowConfirmQuitGame>("WindowConfirmQuitGame")!;

    [Fact]
    public void Keys_send_team_messages_and_switch_the_watched_player()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var battle = RoomBattle.Battle;
        var hud = GameGuiManager.Instance!.ControlPanel;
        var chatBoard = ChatBoardManager.Instance!;

        world.PressKey(Key.T);
        world.PressKey(Key.Digit2);
        Assert.Contains("Attack!", chatBoard.chatMessages[0].Text, StringComparison.Ordinal);
        Assert.False(hud.Chat.MessageList.IsOn);
        world.PressKey(Key.T);
        world.PressKey(Key.Digit8);
        Assert.False(chatBoard.Node.IsOn);
        world.PressKey(Key.T);
        Assert.True(chatBoard.Node.IsOn && hud.Chat.OpenListButton.IsOn);
        world.PressKey(Key.T);
        world.PressKey(Key.Escape);
        Assert.False(hud.Chat.MessageList.IsOn || battle.IsActiveWindowGameMenu());

        var ownVehicle = battle.Vehicles.Own!;
        var shieldRenderer = ownVehicle.EnergyShield.Bubble!.Get<ShieldController>()!.renderer!;
        ownVehicle.EnergyShield.RaiseIfReloaded();
        world.Advance(0.1);
        Assert.True(shieldRenderer.IsLive);
        battle.View.ActivateSniper();
        world.Advance(0.1);
        Assert.False(shieldRenderer.IsLive); // the shield is hidden, because the scope's camera is inside it
        ownVehicle.Explode();
        world.Advance(0.1);
        Assert.True(hud.Spectator.Node.IsOn);
        Assert.False(battle.View.IsSniperActive || hud.fireButton.IsOn || hud.Chat.OpenListButton.IsOn);
        Assert.StartsWith(ownVehicle.NickName, hud.Spectator.VehicleLabel.Text, StringComparison.Ordinal);
        world.PressKey(Key.Space);
        var watchedVehicle = battle.Vehicles.All.Find(vehicle => vehicle.CameraTarget == battle.playerCamera!.Target)!;
        Assert.True(watchedVehicle != ownVehicle && !watchedVehicle.IsEnemy);
        Assert.StartsWith(watchedVehicle.NickName, hud.Spectator.VehicleLabel.Text, StringComparison.Ordinal);
        world.PressKey(Key.Escape);
        world.Advance(0.3);
        Scenes.Find<PanelOptionsuUI>("Options")!.OnClickQuit(); // spectators use the same menu as players who are still fighting
        world.Advance(0.5);
        Assert.Equal(UiText.StayForVictoryReward, QuitPrompt.Reason.Text);
        Assert.False(battle.End.HasPlayerLeft);
        world.PressKey(Key.Escape); // closes the prompt, so the player stays in the battle
        world.Advance(0.3);
        Assert.False(battle.End.HasPlayerLeft || GameWindow.IsAnyOpen);
        hud.OnClickQuitButton();
        QuitPrompt.OnClickExitButton();
        Assert.True(battle.End.HasPlayerLeft);
    }

    [Fact]
    public void Spectator_can_use_buttons_and_turn_or_zoom_the_camera_with_the_mouse()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var (battle, game) = (RoomBattle.Battle, world.Game);
        battle.Vehicles.Own!.Explode();
        world.Advance(0.5);
        var (playerCamera, watchedTarget) = (battle.playerCamera!, battle.playerCamera!.Target);
        game.MovePointer(new(Screen.Width / 2f, Screen.Height / 2f));
        game.PressPointer();
        world.Advance(0.1);
        var previousDirection = playerCamera.Node.Forward;
        game.MoveCapturedPointer(new(300, 0));
        world.Advance(0.1);
        Assert.True(Rotations.DegreesBetween(previousDirection, playerCamera.Node.Forward) > 5);
        Assert.Same(watchedTarget, playerCamera.Target);
        game.ReleasePointer();
        var previousDistance = UserSettings.Instance.Options.CameraDistance;
        game.Scroll(1);
        world.Advance(0.1);
        Assert.True(UserSettings.Instance.Options.CameraDistance < previousDistance);
        game.Tap(UiText.NextPlayer.Name);
        Assert.NotSame(watchedTarget, playerCamera.Target);
        Assert.False(battle.End.HasPlayerLeft);
        game.Tap(UiText.Leave.Name);
        QuitPrompt.OnClickExitButton();
        Assert.True(battle.End.HasPlayerLeft);
    }

    [Theory]
    [InlineData("EN")]
    [InlineData("RU")]
    public void Button_texts_fit_in_every_language(string language)
    {
        using var world = new RoomBattle();
        UserSettings.Instance.Translation = language;
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        world.PressKey(Key.Escape);
        world.Advance(0.5);
        AssertTextsFit(); // checks the texts of the battle menu
        world.PressKey(Key.Escape);
        RoomBattle.Battle.Vehicles.Own!.Explode();
        world.Advance(0.1);
        AssertTextsFit(); // checks the texts that spectators see
        GameGuiManager.Instance!.ControlPanel.OnClickQuitButton();
        world.Advance(0.3);
        AssertTextsFit(); // checks the texts of the prompt that asks whether to leave the battle
        QuitPrompt.OnClickExitButton();
        world.AdvanceUntil(static () => Scenes.Name == AppConstant.SceneGameResults, maxSeconds: 10);
        world.Advance(0.1);
        AssertTextsFit();
    }

    private static void AssertTextsFit()
    {
        var appearances = new List<ButtonAppearance>();
        Scenes.Root.GetBelow(appearances);
        appearances.RemoveAll(static appearance => !appearance.Node.IsLive || appearance.Label.Text == "");
        Assert.NotEmpty(appearances);
        Assert.Empty(appearances.Where(IsTooNarrow).Select(static appearance => appearance.Label.Text));

        static bool IsTooNarrow(ButtonAppearance appearance)
        {
            var textArea = appearance.Label.Node.Area;
            var buttonArea = appearance.Node.Area;
            return textArea.BottomLeft.X < buttonArea.BottomLeft.X || textArea.TopRight.X > buttonArea.TopRight.X;
        }
    }

    [Fact]
    public void Destroyed_player_sees_their_wreck_and_then_a_living_friend()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var wreck = battlefield.AddVehicle(Tanks.Mosquito, 520, isMine: false);
        var friend = battlefield.AddVehicle(Tanks.Bertha, 540, isMine: false);
        var enemyAhead = battlefield.AddVehicle(Tanks.Bertha, z: 210, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, wreck, friend, enemyAhead);
        battlefield.FollowWithCamera(ownVehicle);
        wreck.Explode();
        battlefield.Advance(0.1);
        Assert.Equal(enemyAhead, battlefield.PlayerCamera.Targets.NearestVehicle);
        ownVehicle.Explode();
        ownVehicle.Node.Position += new Vector3(8, 0, -12); // as if an explosion had thrown the wreck away
        battlefield.Advance(2);
        Assert.Equal(ownVehicle.CameraTarget, battlefield.PlayerCamera.Target);
        var viewPosition = Scenes.MainCamera!.ToView(ownVehicle.TargetLockPoint!.Position);
        Assert.True(viewPosition is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 }, "the player's wreck isn't visible");
        battlefield.Advance(2);
        Assert.Equal(friend.CameraTarget, battlefield.PlayerCamera.Target);
    }

    [Fact]
    public void Camera_descends_after_a_flying_vehicle_explodes_but_the_damage_number_stays_in_the_air()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        VehicleController[] vehicles =
            [.. Enumerable.Range(0, 8).Select(i => battlefield.AddVehicle(Tanks.Gadfly, 440 + 15 * i, isMine: false))];
        battlefield.BeginBattle(vehicles);
        foreach (var vehicle in vehicles) vehicle.Node.Position += new Vector3(0, 3, 0);
        battlefield.FollowWithCamera(vehicles[0]);
        battlefield.Advance(1);
        var (cameraHeight, labelHeight) = (battlefield.PlayerCamera.Node.Position.Y, vehicles[0].CameraTarget!.Position.Y);
        foreach (var vehicle in vehicles) vehicle.Explode();
        var explodedVehicle = vehicles.First(static vehicle => !vehicle.Wreck.Model!.IsOn);
        battlefield.FollowWithCamera(explodedVehicle);
        battlefield.Advance(3);
        Assert.Equal(cameraHeight - 3, battlefield.PlayerCamera.Node.Position.Y, tolerance: 0.1f);
        Assert.Equal(labelHeight, explodedVehicle.CameraTarget!.Position.Y, tolerance: 0.01f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_players_destroyed_before_the_end_of_the_battle_become_spectators(bool isBattleOver)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var friend = battlefield.AddVehicle(Tanks.Reaper, x: 530, isMine: false);
        battlefield.BeginBattle(ownVehicle, friend);
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        if (isBattleOver) battlefield.Battle.End.Finish(GameResultEnum.Victory);
        ownVehicle.Explode();
        battlefield.Advance(0.5);
        Assert.Equal(!isBattleOver, GameGuiManager.Instance!.ControlPanel.Spectator.Node.IsOn);
    }
}
