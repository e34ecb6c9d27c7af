namespace Fenwaith.Content;

/// <summary>
/// The screen of a battle. Information sits at the edges, the middle belongs to the aim. Looks are made here, what they do is the
/// matter of the components that get them.
/// </summary>
public static partial class BattleScreen
{
    private const float Left = -800 + 25, Right = 800 - 25, Top = 450 - 25;

    private static readonly Color _shade = 0x0C142A;

    /// <param name="map">The land from above.</param>
    public static Node Build(Picture map)
    {
        var screen = new Node("BattleScreen") { new ScreenLayer(), new PointerCapture() };
        var (danger, flash, otm) = (Edge("Danger", 0xE0392E, 0.36f), Flash(), new Node("OtmLayer").Fill());
        var (hud, sights) = (Hud(out var controller, out var cameraButton), new Node("Sights").Fill());
        var status = Status(danger, controller.boosters!);
        sights.Add(controller.centerGunSight!);
        sights.Add(controller.SniperGunSightParent!);
        sights.Add(controller.gunSightIndicator!.Node);
        sights.Add(controller.HitMark!);
        var (hit, ricochet, border) = (ShotFrom("HitIndicator", Theme.Bad), ShotFrom("RicoIndicator", Theme.Text), Sights.SniperBorder());
        var (score, time, friends, enemies, icons) = Score();
        var (waiting, waitingText, countdown, bar, teams) = Waiting();
        var (start, draw) = (Banner("Start", Words.Fight, reason: null, Theme.Action), Banner("Draw", Words.Draw, reason: null, Theme.Text));
        var (victory, defeat) = (Banner("Victory", Words.Victory, Words.EnemiesDestroyed, Theme.Good), Banner("Defeat", Words.Defeat, Words.SideDestroyed, Theme.Bad));
        var ping = Ping();
        var fps = Frames.Number("", Theme.Tiny, Theme.Soft, side: 1);
        var gui = new Node("GameGui")
        {
            new GameGuiManager
            {
                gameHudController = controller, ownVehicle = status.Get<OwnVehiclePanel>(), PingIndicator = ping, cameraButton = cameraButton,
                timeLeft = time, MyTeamScores = friends, RivalsScores = enemies, teamIconsCtrl = icons, flash = flash, debugFpsLabel = fps,
                WaitingForPlayers = waiting, waitingForPlayersText = waitingText, waitingForStartText = countdown, waitingForPlayersBar = bar, panelTeamList = teams,
                HitIndicator = hit, RicoIndicator = ricochet, sniperBlackBorder = border,
                start = start, draw = draw, victory = victory, victoryTanks = victory.Find("Reason"), defeat = defeat, defeatTanks = defeat.Find("Reason"),
            },
        }.Fill();
        score.Add(new Button { Clicked = gui.Get<GameGuiManager>()!.OnDoubleClickOnScore });
        gui.And(
            border, danger, flash, UpperShade(), sights, otm, Health(), hit, ricochet, KeptAt(0.5f, 1, score), KeptAt(0, 1, Minimap(map)),
            KeptAt(0, 0, Board(out var board)), Chat(controller, board), KeptAt(0, 0, status), hud, waiting, start, draw, victory, defeat,
            KeptAt(1, 1, ping, new Node("Fps", at: new(Right - 40, Top - 62, 0), size: new(80, 24)) { fps }));
        screen.Add(gui);
        screen.Add(Announcer.Build());
        return screen;
    }

    /// <summary>
    /// The parts keep their distance to an edge or a corner of the screen, from (0, 0) low left to (1, 1) high right. They are placed as
    /// on the smallest screen, around its middle.
    /// </summary>
    private static Node KeptAt(float x, float y, params ReadOnlySpan<Node> parts)
    {
        var plan = new Node("Plan", size: new(1600, 900)).And(parts);
        plan.Area.AnchorLow = plan.Area.AnchorHigh = new(x, y);
        plan.Area.OffsetLow = (new Vector2(0.5f) - new Vector2(x, y)) * plan.Area.Size;
        return plan;
    }

    /// <summary>Dims the sky behind the upper row.</summary>
    private static Node UpperShade() => new Node("UpperShade", size: new(0, 90)) { new Plate { Radius = 0, Color = _shade.Fade(0.42f), Bottom = _shade.Fade(0) } }.PinEdge(isTop: true);

    /// <summary>Time in the middle, and for each side its vehicles: one plate each, empty when it is out.</summary>
    private static (Node Node, Label Time, Label[] Friends, Label[] Enemies, TeamIconsController Icons) Score()
    {
        const int each = GameNetwork.MaxGamePlayers / 2;
        var time = Frames.Text("15:00", Theme.Title, weight: FontWeight.SemiBold);
        var score = new Node("Score", at: new(0, 400, 0), size: new(145, 52)) { Frames.Panel(12), time };
        var (numbers, icons) = (new Label[2][], new Node[2][]);
        for (var side = 0; side < 2; side++)
        {
            var (way, color) = (side * 2 - 1, side == 0 ? GameConfig.myteamColor : GameConfig.enemyColor);
            numbers[side] = [.. Enumerable.Range(0, each + 1).Select(count => Frames.Text(count.ToString(CultureInfo.InvariantCulture), Theme.Head, color, weight: FontWeight.Bold, hasShade: true))];
            icons[side] = [.. Enumerable.Range(0, each).Select(i => new Node("Vehicle", at: new(way * (148 + i * 24), 0, 0), size: new(24, 24))
            {
                new Sign { Sketch = _emptyPlate, Color = color.Fade(0.55f) }, new Node("Alive", size: new(24, 24)) { new Sign { Sketch = _plate, Color = color } },
            })];
            foreach (var label in numbers[side]) score.Add(new Node("Alive", at: new(way * 105, 0, 0), size: new(50, 40), on: false) { label });
            foreach (var icon in icons[side]) score.Add(icon);
        }
        var controller = new TeamIconsController { MyTeamIcons = icons[0], EnemyTeamIcons = icons[1] };
        score.Add(controller);
        return (score, time, numbers[0], numbers[1], controller);
    }

    private static readonly Sketch _plate = new(new SketchPart([new(5, 4), new(19, 4), new(19, 14), new(12, 21), new(5, 14)], Width: 0));
    private static readonly Sketch _emptyPlate = new(new SketchPart([new(5, 4), new(19, 4), new(19, 14), new(12, 21), new(5, 14)], Width: 0, Light: -0.75f), new SketchPart([new(6, 5), new(18, 5), new(18, 13.6f), new(12, 19.6f), new(6, 13.6f)], Width: 1.6f, Light: -0.2f));

    /// <summary>The state of the own vehicle.</summary>
    private static Node Status(Node danger, Node boosters)
    {
        const float width = 402, barWidth = 362;
        var (name, tier, speed, health) = (Frames.Text("", Theme.Lead, side: -1, weight: FontWeight.SemiBold), Frames.Text("", Theme.Small, 0x10161F, weight: FontWeight.SemiBold), Frames.Number("0", Theme.Lead, side: 1), Frames.Text("", Theme.Small, side: -1));
        name.Spacing = 0.8f;
        var tierPlate = new Plate { Radius = 6 };
        var (lost, bar) = (new Plate { Radius = 8.5f, Color = Theme.Bad }, new Plate { Radius = 8.5f, Color = Theme.Good });
        var (burning, shield) = (State("Burning", Words.OnFire, Signs.Flame, Theme.Bad, 0), State("Shielded", Words.ShieldUp, Signs.Shield, Theme.Friend, 1));
        return new("Status", at: new(Left + width / 2, -364, 0), size: new(width, 122))
        {
            Frames.Panel(15),
            new OwnVehiclePanel
            {
                Name = name, Tier = tier, TierPlate = tierPlate, Speed = speed, Health = health, HealthBar = bar, LostBar = lost, FullColor = Theme.Good, MediumColor = Theme.Action, LowColor = Theme.Bad,
                TierLook = static level => (Theme.Roman(level), Theme.League(level)), BurningSign = burning, ShieldSign = shield, DangerSign = danger,
            },
            new Node("Tier", at: new(-162, 31, 0), size: new(38, 25)) { tierPlate, tier },
            new Node("Name", at: new(22, 31, 0), size: new(310, 30)) { name },
            new Node("Speed", at: new(42, 31, 0), size: new(200, 30)) { speed },
            new Node("Unit", at: new(163, 29, 0), size: new(40, 30)) { Frames.Text(Words.KilometresAnHour, Theme.Tiny, Theme.Soft, side: -1) },
            new Node("Well", at: new(0, -5, 0), size: new(barWidth, 17)) { Frames.Well(8.5f) },
            new Node("Lost", at: new(0, -5, 0), size: new(barWidth, 17)) { lost },
            new Node("Left", at: new(0, -5, 0), size: new(barWidth, 17)) { bar },
            new Node("Health", at: new(0, -38, 0), size: new(barWidth, 26)) { health },
            boosters, burning, shield,
        };
    }

    /// <summary>A word above the panel, for as long as it holds.</summary>
    private static Node State(string name, Phrase words, Sketch sketch, Color color, int place) => new(name, at: new(-143 + place * 124, 77, 0), size: new(116, 25), on: false)
    {
        new Plate { Radius = 12.5f, Color = color.Mix(Color.Black, 0.62f).Fade(0.85f) }, Parts.Sign(sketch, 17, color.Mix(Color.White, 0.35f)).Pin(0, 0.5f, 8),
        new Node("Words", at: new(12, 0, 0), size: new(84, 24)) { Frames.Text(words, Theme.Tiny, side: -1, weight: FontWeight.SemiBold) },
    };

    private static Node Minimap(Picture picture)
    {
        const float side = 185;
        var land = new Node("Land", at: new(-side / 2, side / 2, 0), size: new(side, side)) { new Image { Picture = picture } };
        land.Area.Pivot = new(0, 1);
        return new("HudMiniMap", at: new(Left + side / 2, Top - side / 2, 0), size: new(side, side))
        {
            new HudMiniMap { miniMapSprite = land }, new Node("Frame", size: new(side + 10, side + 10)) { Frames.Panel() }, land,
        };
    }

    [Resource("2DUI/MiniMapMyTank")] internal static Node OwnDot() => new("Own", size: new(19, 19)) { new Sign { Sketch = _arrow, Color = GameConfig.ownColor } };
    [Resource("2DUI/MiniMapEnemy")] internal static Node EnemyDot() => Dot(GameConfig.enemyColor);
    [Resource("2DUI/MiniMapFriend")] internal static Node FriendDot() => Dot(GameConfig.myteamColor);
    [Resource("2DUI/MiniMapEyeShot")] internal static Node View() => new("View") { new Image { Picture = _view, Color = Color.White.Fade(0.35f) } };

    private static Node Dot(Color color) => new("Dot", size: new(11, 11)) { new Plate { Radius = 6, Color = color, Line = ((Color)0x080C14).Fade(0.75f), LineBottom = ((Color)0x080C14).Fade(0.75f), LineWidth = 2 } };

    private static readonly Sketch _arrow = new(new SketchPart([new(12, 0), new(22, 23), new(12, 18), new(2, 23)], Width: 0, Light: -0.85f), new SketchPart([new(12, 4), new(19, 20), new(12, 16), new(5, 20)], Width: 0));

    /// <summary>A wedge that opens upwards and fades.</summary>
    private static readonly Picture _view = new("view", 64, 64, [.. Enumerable.Range(0, 64 * 64).SelectMany(static i =>
    {
        var (x, y) = ((i % 64 - 31.5f) / 32, (31.5f - i / 64) / 32);
        var distance = MathF.Sqrt(x * x + y * y) / 0.62f;
        var isInside = y > 0 && MathF.Abs(x) < y * 0.55f && distance < 1;
        return new byte[] { 255, 255, 255, (byte)(isInside ? 200 * (1 - distance) : 0) };
    })]);
}
