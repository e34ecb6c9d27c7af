namespace Fenwaith.Content;

// Buttons with their keys, the lines of the chat, and the bar over an enemy.
public static partial class BattleScreen
{
    private static readonly Vector3 _fireAt = new(Right - 70, -320, 0), _rocketAt = new(Right - 190, -357, 0), _shieldAt = new(Right - 288, -369, 0), _sniperAt = new(Right - 28, -190, 0), _cameraAt = new(Right - 28, -108, 0);

    private static Node Hud(out GameHudController controller, out Node cameraButton)
    {
        var fire = Frames.RingButton("Fire", 61, Signs.Shell, Theme.Action, "LMB", _fireAt, out var fireRing);
        var rocket = Frames.RingButton("Rocket", 43, Signs.Rocket, Theme.Good, "RMB", _rocketAt, out var rocketRing);
        var shield = Frames.RingButton("Shield", 33, Signs.Shield, Theme.Friend, "F", _shieldAt, out var shieldRing);
        var sniper = Frames.RingButton("Sniper", 31, Signs.Scope, Color.White.Fade(0.3f), "Shift", _sniperAt, out _);
        var camera = Frames.RingButton("Camera", 24, Signs.Camera, Color.White.Fade(0.2f), "Wheel", _cameraAt, out _);
        var menu = Frames.RingButton("Menu", 24, Signs.Menu, Color.White.Fade(0.2f), "Esc", new(Right - 28, Top - 24, 0), out _);
        var rockets = Frames.Text("", Theme.Small, 0x141B28, weight: FontWeight.SemiBold);
        rocket.Add(new Node("Count", at: new(31, 31, 0), size: new(30, 25)) { new Plate { Color = Theme.Text, Radius = 12.5f }, rockets });
        var shieldState = new ButtonIndicator { Indicator = new(shieldRing) };
        shield.Add(shieldState);
        var watched = Frames.Text("", Theme.Body, weight: FontWeight.SemiBold);
        var spectate = Kit.Column(Kit.Text(watched)).Gap(16).Pad(24, 18).Across(0).Wide(440).With(Frames.Panel()).Pin(0.5f, 0, 0, 28).Named("Spectate");
        spectate.IsOn = false;
        var (boosters, boosterIcons) = Boosters();
        var (messages, open) = QuickMessages();
        var hud = controller = new GameHudController
        {
            fireButton = fire, fireButtonRockets = rocket, shieldButton = shield, sniperButton = sniper, ShiedButtonIndicator = shieldState, menuButton = menu, RocketCapacity = rockets,
            NoRocketsColor = 0xC92F24, RocketSign = rocket.Find("Sign")!.Get<Sign>(),
            chatButtons = messages, commandsButton = open, onKillSPectate = spectate, spectatedTankistInfo = watched, boosters = boosters, boosterIcons = boosterIcons, BoosterSketch = SketchOf,
            centerGunSight = new Node("Normal").Fill(), SniperGunSightParent = new Node("Zoomed").Fill(), gunSightIndicator = Sights.Reticle().Get<GunSightIndicator>(), HitMark = Sights.HitMark(),
            lockImage = new("LockOn", size: new(62, 62), on: false) { new Sign { Sketch = Signs.LockOn, Color = GameConfig.enemyColor } },
        };
        spectate.Add(Windows.Answers(
            Buttons.Main(Words.NextPlayer, hud.OnClickFollowTeammateButton, height: Buttons.RowHeight).On(Key.Space).WithKey("Space"),
            Buttons.Quiet(Words.Leave, hud.OnClickQuitButton, height: Buttons.RowHeight).WithKey("Esc")).Wide(390));
        fire.Add(new FireButton { gameHudCtrl = hud, fireButtonIndicator = new(fireRing), fireRocketButtonIndicator = new(rocketRing), RocketFireButton = rocket });
        Press(fire, hud.OnClickFireButton, hud.OnExitFireButton);
        Press(rocket, hud.OnClickRocketFireButton, hud.OnExitRocketFireButton);
        Press(shield, hud.OnClickShieldActivate);
        Press(sniper, hud.OnClickSniperButton);
        Press(camera, hud.OnClickCameraButton);
        Press(menu, hud.OnClickMenuButton);
        cameraButton = camera;
        return new Node("Hud") { hud, hud.lockImage, spectate, KeptAt(1, 0, camera, sniper, shield, rocket, fire), KeptAt(1, 1, menu) }.Fill();
    }

    private static void Press(Node button, Action pressed, Action? released = null) => (button.Get<Button>()!.Pressed, button.Get<Button>()!.Released) = (pressed, released);

    private static (Node Node, Sign[] Icons) Boosters()
    {
        var boosters = new Node("Boosters", at: new(66, -38, 0), size: new(126, 28));
        Sign[] icons = [.. Enumerable.Range(0, 4).Select(static _ => new Sign { Color = Theme.Action })];
        for (var i = 0; i < icons.Length; i++)
            boosters.Add(new Node("Slot", at: new(i * 33, 0, 0), size: new(28, 28)) { new Plate { Radius = 7, Color = Theme.Raised }, new Node("Icon", size: new(20, 20)) { icons[i] } });
        return (boosters, icons);
    }

    private static Sketch SketchOf(BoosterId booster) => booster switch
    {
        <= BoosterId.Ammo5 => Signs.Shell,
        <= BoosterId.Armor5 => Signs.Shield,
        <= BoosterId.Engine5 => Signs.Engine,
        _ => Signs.Sensor,
    };

    /// <summary>The list of ready messages, and the button that opens it.</summary>
    private static (Node List, Node Open) QuickMessages()
    {
        var list = Kit.Column().Gap(0).Pad(6, 8).Wide(240).With(Frames.Panel()).Pin(0, 0.5f, Theme.ScreenMargin, 56).Named("Messages");
        foreach (var words in PanelGameChat.UsualMessages) list.Add(Message(words, Theme.Text));
        list.Add(Message(Words.SwitchChatOff, Theme.Soft));
        list.IsOn = false;
        return (list, TalkButton("Talk", Theme.Text));

        Node Message(Phrase words, Color color) => Kit.Row(
            Parts.Key((list.ChildCount + 1).ToString(CultureInfo.InvariantCulture)), Kit.Text(words, Theme.Small, color)).Gap(13).Pad(10, 0).High(36).With(new Button()).Named(words.Name);
    }

    private static Node TalkButton(string name, Color color) => new(name, at: new(Left + 24, -122, 0), size: new(44, 44), on: false)
    {
        new Plate { Radius = 12, Color = Theme.Panel, Line = Theme.Rim, LineBottom = Theme.RimBottom }, new Button(), Parts.Sign(Signs.Chat, 24, color), Parts.Key("T").Pin(1, 0, -20, -2),
    };

    private static Node Notice(Phrase words) => new(words.Name, at: new(Left + 148, -122, 0), size: new(150, 30), on: false) { Frames.Text(words, Theme.Small, side: -1, hasShade: true) };

    private static Node Chat(GameHudController hud, Node board)
    {
        var (messages, open) = (hud.chatButtons!, hud.commandsButton!);
        var chat = new PanelGameChat
        {
            chatButtons = messages, chatButton = open, chatBoard = board, chatOn = messages.Child(messages.ChildCount - 1), chatOff = TalkButton("ChatOff", Theme.Faint),
            OnMessage = Notice(Words.ChatIsOn), OffMessage = Notice(Words.ChatIsOff),
        };
        open.Get<Button>()!.Clicked = chat.OnClickCommandsButton;
        Action[] says = [chat.OnClickHelpButton, chat.OnClickAttackButton, chat.OnClickFollowMeButton, chat.OnClickFallbackButton, chat.OnClickReturnOurFlagButton, chat.OnClickAffirmativeButton, chat.OnClickThanksButton, chat.OnClickChatOnButton];
        List<Button> buttons = [];
        messages.GetBelow(buttons);
        for (var i = 0; i < says.Length; i++) buttons[i].Clicked = says[i];
        chat.chatOff.Get<Button>()!.Clicked = chat.OnClickChatOffButton;
        return new Node("GameChat") { chat, messages, KeptAt(0, 0, chat.chatOff, open, chat.OnMessage, chat.OffMessage) }.Fill();
    }

    /// <summary>What just happened, on a veil that ends softly.</summary>
    private static Node Board(out Node board)
    {
        const float row = 27.5f;
        Label[] lines = [.. Enumerable.Range(0, 4).Select(static _ => Frames.Text("", Theme.Small, side: -1, hasShade: true))];
        var (veil, sound) = (new Image { Picture = _veil }, new Speaker { Sound = Library.Find<Sound>("SOUNDS/Click"), Volume = 0.5f });
        var behind = new Node("Veil", at: new(0, -lines.Length * row / 2 - 6, 0), size: new(480, row)) { veil };
        behind.Area.Pivot = new(0.5f, 0);
        board = new("ChatBoard", at: new(-800 + 240, -212, 0), size: new(480, lines.Length * row + 12)) { behind, sound, new ChatBoardManager { chatMessages = lines, Veil = veil, UnitsPerLine = row, Sound = sound } };
        for (var i = 0; i < lines.Length; i++) board.Add(new Node("Line", at: new(25, (i - (lines.Length - 1) / 2f) * row, 0), size: new(480, 26)) { lines[i] });
        return board;
    }

    /// <summary>Dark on the left, clear on the right.</summary>
    private static readonly Picture _veil = new("veil", 64, 1, [.. Enumerable.Range(0, 64).SelectMany(static x => new byte[] { 12, 20, 42, (byte)(150 * (63 - x) / 63) })]);

    /// <summary>As wide as the shortest plate over a vehicle leaves room.</summary>
    private const float BarWidth = 150;

    /// <summary>The hit points of the vehicle that the player aims at.</summary>
    private static Node Health()
    {
        var (lost, left) = (new Plate { Radius = 4, Color = Theme.Text }, new Plate { Radius = 4 });
        var behind = Frames.Stretched("Lost", lost);
        behind.Add(new Motions { { "PartHPBar", new Motion(0.6f, (_, at) => lost.Color = Theme.Text.Fade(1 - at * at)) } });
        var bar = new Node("Bar", size: new(BarWidth, 8)) { new EnemyHealthBarController { progressbar = left, partProgressbar = lost }, Frames.Stretched("Well", Frames.Well(4)), behind, Frames.Stretched("Left", left) };
        return new Node("HealthBar") { new HealthBar { EnemyHealth = bar.Get<EnemyHealthBarController>()!, MinSize = new(BarWidth, 8), MaxSize = new(BarWidth, 8), MinYOffset = 0, MaxYOffset = 0, MinSniperOffset = 0, MaxSniperOffset = 0, Above = 63, sniperMultiplier = 1 }, bar }.Fill();
    }

    /// <summary>The labels over the vehicles.</summary>
    public static OtmManager VehicleLabels() => new()
    {
        otmEnemyTemplate = new(VehicleLabel), otmFriendTemplate = new(VehicleLabel), otmOwnHitTemplate = new(OwnHitNumber), otmHitTemplate = new(HitNumber),
    };

    private static readonly Sketch _marker = new(
        new SketchPart([new(2, 3), new(22, 3), new(12, 22)], Width: 0, Light: -0.85f), new SketchPart([new(5, 5), new(19, 5), new(12, 18.5f)], Width: 0));

    private static Node VehicleLabel()
    {
        var (triangle, text) = (new Sign { Sketch = _marker }, Frames.Text("", Theme.Small, weight: FontWeight.SemiBold));
        var plate = new Node("Plate", size: new(135, 28), on: false) { new Plate { Radius = 10, Color = ((Color)0x0C1220).Fade(0.6f) }, new Node("Text", size: new(200, 24)) { text } };
        return new("Label", size: new(22, 22)) { triangle, plate, new OtmLabel { Triangle = triangle, Plate = plate, Text = text } };
    }

    /// <summary>What the player's own hits take, and small beside it what those of all others do.</summary>
    private static Node OwnHitNumber()
    {
        var number = Frames.Number("", 30, Theme.Bad);
        (number.HasShade, number.Weight) = (true, FontWeight.Bold);
        return new("OwnHit", size: new(160, 44)) { number, new HitOTM { guiText = number, NearSize = 30, FarSize = 22, Pop = 1.35f, IsImportant = true } };
    }

    private static Node HitNumber()
    {
        var number = Frames.Number("", 15, Theme.Text);
        number.HasShade = true;
        return new("Hit", size: new(80, 24)) { number, new HitOTM { guiText = number, Side = -1 } };
    }
}
