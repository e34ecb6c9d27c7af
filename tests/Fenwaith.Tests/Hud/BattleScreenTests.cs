using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BattleScreenTests
{
    [Fact]
    public void Keys_talk_to_the_own_side_and_lead_spectators_on()
    {
        using var world = new RoomBattle();
        world.Until(static () => GameManager.IsReady && RoomBattle.Battle.IsGameStarted, atMost: 30);
        var (battle, hud, board) = (RoomBattle.Battle, GameGuiManager.Instance!.gameHudController, ChatBoardManager.Instance!);

        world.Press(Key.T);
        world.Press(Key.Digit2);
        Assert.Contains("Attack!", board.chatMessages[0].Text, StringComparison.Ordinal);
        Assert.False(hud.chatButtons!.IsOn);
        world.Press(Key.T);
        world.Press(Key.Digit8);
        Assert.False(board.Node.IsOn);
        world.Press(Key.T);
        Assert.True(board.Node.IsOn && hud.commandsButton!.IsOn);

        var own = battle.GetMyTankController()!;
        battle.ActivateSniper();
        own.DestroyTank();
        world.Advance(0.1);
        Assert.True(hud.onKillSPectate!.IsOn);
        Assert.False(battle.IsActiveSniper || hud.fireButton!.IsOn || hud.commandsButton!.IsOn);
        Assert.StartsWith(own.NickName, hud.spectatedTankistInfo!.Text, StringComparison.Ordinal);
        world.Press(Key.Space);
        var watched = battle.GetAllTankControllers().Find(tank => tank.CameraTarget == battle.playerCamera!.Target)!;
        Assert.True(watched != own && !watched.IsEnemy);
        Assert.StartsWith(watched.NickName, hud.spectatedTankistInfo.Text, StringComparison.Ordinal);
    }

    [Fact]
    public void The_bar_over_an_enemy_shows_what_a_shot_takes()
    {
        using var field = new Battlefield(hasView: true);
        var (own, enemy) = (field.Bring(Tanks.Mosquito), field.Bring(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false));
        var bar = new EnemyHealthBarController { progressbar = new(), partProgressbar = new() };
        var node = new Node("Bar") { bar, new Node("Lost") { bar.partProgressbar }, new Node("Left") { bar.progressbar } };
        Scenes.Root.Add(new Node("HealthBar") { new HealthBar { EnemyHealth = bar, MinSize = new(150, 8), MaxSize = new(150, 8) }, node });
        field.Begin(own, enemy);
        field.Watch(own);
        field.View.ActivateSniperCamera(enemy.LockPosition);
        field.Advance(2);
        Assert.True(node.IsOn);
        GameManager.Instance!.HitTankByHP(enemy.Node, enemy.MaxHP / 4, own.Node);
        field.Advance(0.1);
        Assert.Equal((1, 0.75f), (bar.partProgressbar.Fill, MathF.Round(bar.progressbar.Fill, 2)));
    }
}
