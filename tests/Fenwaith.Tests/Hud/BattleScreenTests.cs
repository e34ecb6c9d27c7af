using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class BattleScreenTests
{
    [Fact]
    public void Keys_talk_to_the_own_side_and_lead_spectators_on()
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

        var own = battle.GetMyTankController()!;
        var bubble = own.Shield!.Get<ShieldController>()!.renderer!;
        own.ActivateMyShield();
        world.Advance(0.1);
        Assert.True(bubble.IsLive);
        battle.ActivateSniper();
        world.Advance(0.1);
        Assert.False(bubble.IsLive); // the eye passes through it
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
        Assert.Equal(Words.StayToBePaid, Question.Reason.Text);
        Assert.False(battle.GameQuited);
        world.Press(Key.Escape); // he stays
        world.Advance(0.3);
        Assert.False(battle.GameQuited || WindowManager.IsActiveWindowGameMenuOrOptions);
        world.Press(Key.Escape);
        Question.OnClickExitButton();
        Assert.True(battle.GameQuited);
    }

    [Fact]
    public void Who_stands_at_the_enemies_flag_sees_that_he_is_taking_it_and_then_aims_past_it()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var own = RoomBattle.Battle.GetMyTankController()!;
        var flag = CtfManager.Instance!.Flags.Single(static flag => flag.IsEnemy);
        var (bar, marks) = (Scenes.Find("FlagClaim")!.Get<FlagClaimBar>()!, new List<CtfMark>());
        Scenes.Root.GetBelow(marks);
        var alarm = marks.Single(static mark => mark.IsEnemy).Alarm;
        Assert.Equal((false, false), (bar.Panel.IsOn, alarm.IsOn));
        own.Node.Place(flag.Node.Position + new Vector3(3, 1, 0), own.Node.Rotation);
        world.Until(() => flag.Taken > 0.2f, atMost: 3);
        Assert.True(bar.Panel.IsOn);
        Assert.Equal(flag.Taken, bar.Progress.Fill, tolerance: 0.05f);
        world.Until(() => alarm.IsOn, atMost: 0.7);
        world.Until(() => flag.IsOn(own), atMost: 5);
        world.Advance(0.1);
        foreach (var point in (Vector3[])[default, new(0, 7.5f, 0), new(3.7f, 5, 0)]) // foot, top and the end of the cloth
            Assert.InRange(Scenes.MainCamera!.ToScreen(flag.Flag.ToWorld(point)).X, 0, Screen.Width / 2f - 40);
    }

    [Fact]
    public void The_mark_of_the_own_flag_stands_above_the_thiefs_name_and_leads_home_who_brings_it_back()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var battle = RoomBattle.Battle;
        var gui = GameGuiManager.Instance!;
        var flag = CtfManager.Instance!.Flags.Single(static flag => !flag.IsEnemy);
        var own = battle.GetMyTankController()!;
        var thief = battle.GetEnemyLiveTank()[0];
        var marks = new List<CtfMark>();
        var labels = new List<OtmLabel>();
        Scenes.Root.GetBelow(marks);
        gui.OtmLayer!.GetBelow(labels);
        var mark = marks.Single(static mark => !mark.IsEnemy);
        SendOthersBehind(own, thief);
        Give(thief);
        thief.Node.Position = own.Node.ToWorld(new(0, 1, 45));
        thief.IsSpotted = true;
        world.Advance(0.2);
        var name = labels.Single(static label => label.Plate.IsLive).Plate;
        Assert.True(mark.Mark.IsOn);
        var footOfMetres = mark.Metres.Node.Position.Y - mark.Metres.TextSize.Y / 2;
        var topOfName = name.Position.Y + name.Area.Size.Y / 2;
        Assert.InRange(footOfMetres, topOfName - 1, Screen.Height);

        Give(own);
        world.Advance(0.1);
        Assert.True(gui.ctfDeliverTheFlag!.IsOn && mark.Mark.IsOn);
        Assert.Equal(flag.Node.Position.Z, flag.MarkPlace.Z);

        void Give(VehicleController vehicle)
        {
            var key = RoomPropsManager.FlagKey(flag.IsTeamA);
            CtfManager.Instance!.Follow(new Dictionary<string, Value> { [key] = vehicle.PlayerId });
        }
    }

    [Fact]
    public void Aim_help_is_told_first_and_gives_its_place_to_news_of_the_chat()
    {
        using var world = new RoomBattle(isTouch: true);
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var aim = GameGuiManager.Instance!.AutoAimController!;
        var chat = PanelGameChat.Instance!;
        var before = UserSettings.Instance.AutomaticGunSight;
        Switch();
        Assert.Equal(before, UserSettings.Instance.AutomaticGunSight); // not yet
        world.Advance(4.6);
        Assert.True(IsTold());
        world.Press(Key.T);
        world.Press(Key.Digit8);
        Assert.True(chat.OffMessage!.IsOn && !IsTold());
        Switch();
        Assert.True(IsTold() && !chat.OffMessage.IsOn);
        Assert.NotEqual(before, UserSettings.Instance.AutomaticGunSight);
        world.Advance(2.1);
        Assert.False(IsTold());

        void Switch()
        {
            var button = Scenes.Find("AimHelp")!.Position;
            world.Game.Touch(1, new(button.X, button.Y));
            world.Advance(0.1);
            world.Game.Lift(1);
            world.Advance(0.1);
        }

        bool IsTold() => aim.Messages.Any(static message => message.IsOn);
    }

    [Fact]
    public void Spectators_click_their_buttons_turn_the_view_with_the_mouse_held_beside_them_and_come_nearer_with_its_wheel()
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
        game.TurnPointer(new(300, 0));
        world.Advance(0.1);
        Assert.True(Turns.Degrees(heading, view.Node.Forward) > 5);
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

    private static WindowConfirmQuitGame Question => Scenes.Find<WindowConfirmQuitGame>("WindowConfirmQuitGame")!;

    [Theory]
    [InlineData("EN")]
    [InlineData("RU")]
    public void Buttons_hold_their_words_in_every_language(string language)
    {
        using var world = new RoomBattle();
        UserSettings.Instance.Translation = language;
        world.Until(RoomBattle.IsFighting, atMost: 30);
        world.Press(Key.Escape);
        world.Advance(0.5);
        AssertWordsFit(); // of the menu
        world.Press(Key.Escape);
        RoomBattle.Battle.GetMyTankController()!.DestroyTank();
        world.Advance(0.1);
        AssertWordsFit(); // of a spectator
        world.Press(Key.Escape);
        world.Advance(0.3);
        AssertWordsFit(); // of what he is asked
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
    public void A_destroyed_player_sees_the_own_wreck_and_then_a_living_friend()
    {
        using var field = new Battlefield(hasView: true);
        var own = field.Bring(Tanks.Mosquito);
        var wreck = field.Bring(Tanks.Mosquito, 520, isMine: false);
        var friend = field.Bring(Tanks.Bertha, 540, isMine: false);
        var ahead = field.Bring(Tanks.Bertha, z: 210, isMine: false, isTeamA: false);
        var beforeFriend = field.Bring(Tanks.Bertha, 540, z: 210, isMine: false, isTeamA: false);
        field.Begin(own, wreck, friend, ahead, beforeFriend);
        field.Watch(own);
        wreck.DestroyTank();
        field.Advance(0.1);
        Assert.Equal(ahead, field.View.NearestTankToOTM);
        own.DestroyTank();
        own.Node.Position += new Vector3(8, 0, -12); // an explosion throws it away
        field.Advance(2);
        Assert.Equal(own.CameraTarget, field.View.Target);
        var seen = Scenes.MainCamera!.ToView(own.TargetLockPoint!.Position);
        Assert.True(seen is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 }, "the own wreck is out of the picture");
        field.Advance(2);
        Assert.Equal(friend.CameraTarget, field.View.Target);
        Assert.Equal(beforeFriend, field.View.NearestTankToOTM); // its name is read
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_who_is_destroyed_before_the_end_watches_others(bool isOver)
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = field.Bring(Tanks.Mosquito);
        var friend = field.Bring(Tanks.Reaper, x: 530, isMine: false);
        field.Begin(own, friend);
        field.Battle.SetupMyTank(own);
        if (isOver) field.Battle.GameOverFromPropsChange(GameResultEnum.Victory);
        own.DestroyTank();
        field.Advance(0.5);
        Assert.Equal(!isOver, GameGuiManager.Instance!.gameHudController.onKillSPectate!.IsOn);
    }

    [Fact]
    public void Nothing_crosses_the_result()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var battle = RoomBattle.Battle;
        var gui = GameGuiManager.Instance!;
        var labels = new List<OtmLabel>();
        var enemy = battle.GetEnemyLiveTank()[0];
        var own = battle.GetMyTankController()!;
        SendOthersBehind(own, enemy);
        enemy.Node.Position = own.Node.ToWorld(new(0, 1, 30));
        enemy.IsSpotted = true;
        gui.ShowFriendlyFlagStolen();
        world.Advance(0.2);
        gui.OtmLayer!.GetBelow(labels);
        Assert.Contains(labels, label => label.Plate.IsLive && label.Text.Text.StartsWith(enemy.NickName, StringComparison.Ordinal));
        world.Press(Key.Escape);
        Assert.True(battle.IsActiveWindowGameMenu());
        battle.GameOverFromPropsChange(GameResultEnum.Defeat);
        world.Advance(0.1);
        Assert.True(gui.defeat!.IsLive);
        world.Press(Key.Escape);
        Assert.False(battle.IsActiveWindowGameMenu());
        Assert.False(gui.ctfFriendlyFlagStolen!.IsLive || labels.Exists(static label => label.Plate.IsLive));
        var clock = gui.timeLeft!.Text;
        world.Advance(1.2);
        Assert.Equal(clock, gui.timeLeft.Text);
    }

    [Fact]
    public void The_board_names_who_destroyed_whom_and_numbers_cover_neither_names_nor_each_other()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var (battle, board) = (RoomBattle.Battle, ChatBoardManager.Instance!);
        var own = battle.GetMyTankController()!;
        var friends = battle.GetAllTankControllers().FindAll(tank => tank != own && !tank.IsEnemy);
        var enemies = battle.GetEnemyLiveTank();
        for (var i = 0; i < enemies.Count; i++)
        {
            enemies[i].Node.Position = own.Node.ToWorld(new(i * 2.5f - 6, 1, 45 + i % 2 * 4));
            enemies[i].IsSpotted = true;
        }
        world.Advance(0.2);
        foreach (var enemy in enemies)
        {
            battle.HitTankByHP(enemy.Node, 20, own.Node);
            battle.HitTankByHP(enemy.Node, 30, own.Node);
            battle.HitTankByHP(enemy.Node, 10, friends[0].Node);
        }
        world.Advance(0.2);
        List<HitOTM> hits = [];
        GameGuiManager.Instance!.OtmLayer!.GetBelow(hits);
        hits.RemoveAll(static hit => !hit.Node.IsOn);
        Assert.Equal(enemies.Count, hits.Count(static hit => hit.guiText.Text == "-50"));
        foreach (var hit in hits)
            foreach (var other in hits)
                Assert.False(hit != other && Covers(hit, other), $"{hit.guiText.Text} covers {other.guiText.Text}");

        battle.HitTankByHP(enemies[0].Node, enemies[0].CurrentHP, own.Node);
        var red = ColorUtils.ColorToMarkup(GameConfig.enemyColor);
        var news = $"You</b></color> destroyed <color=#{red}><b>{enemies[0].NickName}";
        Assert.Contains(news, board.chatMessages[0].Text, StringComparison.Ordinal);
        battle.HitTankByHP(own.Node, own.CurrentHP, enemies[1].Node);
        Assert.Contains("destroyed", board.chatMessages[0].Text, StringComparison.Ordinal);
        Assert.Contains("<b>you</b>", board.chatMessages[0].Text, StringComparison.Ordinal);
    }

    [Fact]
    public void What_a_fire_takes_stands_over_burning_enemies_and_not_in_the_own_view()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var battle = RoomBattle.Battle;
        var (own, enemy) = (battle.GetMyTankController()!, battle.GetEnemyLiveTank()[0]);
        enemy.Node.Position = own.Node.ToWorld(new(0, 1, 45));
        world.Advance(0.2);
        battle.TankBurning(enemy, 7);
        battle.TankBurning(own, 9);
        world.Advance(0.1);
        List<HitOTM> hits = [];
        GameGuiManager.Instance!.OtmLayer!.GetBelow(hits);
        Assert.Equal(["-7"], hits.Where(static hit => hit.Node.IsOn).Select(static hit => hit.guiText.Text));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_way_to_a_flag_stands_beside_the_buttons_wherever_the_player_looks(bool isTouch)
    {
        using var world = new RoomBattle(isTouch: isTouch, vehicle: Tanks.Seth.GetTankID());
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var (gui, marks) = (GameGuiManager.Instance!, new List<CtfMark>());
        Scenes.Root.GetBelow(marks);
        Node[] buttons = [gui.cameraButton!, gui.gameHudController.commandsButton!];
        if (isTouch) buttons = [.. buttons, gui.gameHudController.digitalJoy!.Node, Scenes.Find("StrafeRight")!];
        for (var look = 0; look < 40; look++)
        {
            RoomBattle.Battle.playerCamera!.UpdateCameraPositionByAutoAim(15, 0);
            world.Advance(0.1);
            foreach (var mark in marks)
                foreach (var button in buttons)
                {
                    var outermost = isTouch ? button : button.Child(button.ChildCount - 1); // a key reaches further into the screen
                    var edge = outermost.Area;
                    var low = edge.Corner(0);
                    var high = edge.Corner(2);
                    var place = mark.Metres.Node.Position;
                    var half = mark.Metres.TextSize / 2;
                    var isBeside = place.X + half.X <= low.X || place.X - half.X >= high.X;
                    var isAboveOrBelow = place.Y + half.Y <= low.Y || place.Y - half.Y >= high.Y;
                    Assert.True(isBeside || isAboveOrBelow || !mark.Mark.IsOn, $"{mark.Metres.Text} covers {button.Name}");
                }
        }
    }

    /// <summary>A friend in between would have the name over him.</summary>
    private static void SendOthersBehind(VehicleController own, VehicleController enemy)
    {
        var others = RoomBattle.Battle.GetAllTankControllers().FindAll(tank => tank != own && tank != enemy);
        for (var i = 0; i < others.Count; i++) others[i].Node.Position = own.Node.ToWorld(new(i * 6 - 30, 1, -30));
    }

    private static bool Covers(HitOTM one, HitOTM other)
    {
        var between = Vector3.Abs(one.Node.Position - other.Node.Position);
        var room = (one.guiText.TextSize + other.guiText.TextSize) / 2;
        return between.X < room.X - 1 && between.Y < room.Y - 1;
    }

    /// <summary>Fire is held while Escape opens the menu; T and 2 in it say nothing to the team, and Escape closes it again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_menu_has_keys_and_mouse_to_itself(bool isMouse)
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var (game, stats) = (GameHost.Running!, GameStats.Instance.GetMyPlayerStats());
        world.Advance(1);
        if (isMouse) game.PressPointer();
        else game.Press(Key.Space);
        world.Advance(3);
        Assert.InRange(stats.Shots, 1, 100);
        world.Press(Key.Escape);
        world.Advance(0.2);
        var shots = stats.Shots;
        Assert.True(RoomBattle.Battle.IsActiveWindowGameMenu());
        world.Press(Key.T);
        world.Press(Key.Digit2);
        world.Advance(3);
        world.Press(Key.Escape);
        Assert.False(RoomBattle.Battle.IsActiveWindowGameMenu());
        world.Advance(4);
        Assert.Equal(shots, stats.Shots);
        var lines = ChatBoardManager.Instance!.chatMessages;
        Assert.DoesNotContain(lines, static line => line.Text.Contains("Attack!", StringComparison.Ordinal));
        if (isMouse) game.ReleasePointer();
        else game.Release(Key.Space);
        world.Advance(0.1);
        if (isMouse) game.PressPointer();
        else game.Press(Key.Space);
        world.Advance(3);
        Assert.True(stats.Shots > shots);
    }

    [Fact]
    public void The_fire_button_is_ready_as_soon_as_one_of_its_guns_is()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = field.Bring(Tanks.Mosquito);
        var other = field.Bring(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false);
        field.Begin(own, other);
        Battlefield.Arm(own);
        field.Battle.SetupMyTank(own);
        field.Battle.ActivateMyTankMovement();
        GameGuiManager.Instance!.ActivateGunSight();
        var ready = new WeaponPoint { weaponType = WeaponType.light, weapon = new Weapon() };
        var ring = GameGuiManager.Instance.gameHudController.fireBtnCtr!.fireButtonIndicator;
        own.Fire();
        field.Advance(0.2);
        own.StopFire();
        Assert.InRange(ring.Fill, 0, 0.9f);
        own.WeaponHubs = [ready, .. own.WeaponHubs];
        field.Advance(0.1);
        Assert.Equal(1, ring.Fill);
    }

    [Fact]
    public void The_bar_over_an_enemy_shows_what_a_shot_takes_and_leaves_the_wreck()
    {
        using var field = new Battlefield(hasView: true);
        var own = field.Bring(Tanks.Mosquito);
        var enemy = field.Bring(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false);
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
        GameManager.Instance!.HitTankByHP(enemy.Node, enemy.CurrentHP, own.Node);
        field.Advance(0.1);
        Assert.False(node.IsOn);
        Assert.Null(field.View.TankToHealtProgressbar); // as long as there is one, nobody else has his name over him
    }
}
