namespace Fenwaith.Content;

// Temporary elements in the centre of the screen: the panel that is shown while the battle waits for players, banners, and hit indicators.
public static partial class BattleScreen
{
    private static Node Waiting(out Label text, out Label countdown, out RoundBox bar)
    {
        text = Frames.Text(Words.WaitingForPlayers, Theme.Lead);
        bar = new RoundBox { Radius = 4, Color = Theme.Action };
        var own = BuildTeamColumn(Words.YourSide, GameConfig.myteamColor);
        var enemies = BuildTeamColumn(Words.Enemies, GameConfig.enemyColor);
        var teams = new PanelTeamListuUI
        {
            OwnSide = own,
            Enemies = enemies,
            templateTeammate = new(PlayerRow),
            templateRival = new(PlayerRow),
        };
        var middle = Kit.Column().Gap(14).CrossAlign(0).Align(0).Width(230).And(
            Kit.Text(text),
            Kit.Number(out countdown, Theme.Huge, Theme.Action).Named("Countdown"),
            new Node("Progress") { Frames.Well(4), Frames.Stretched("Bar", bar) }.Size(200, 8));
        var waiting = Kit.Column().With(teams).Named("Waiting").And(
            Kit.Columns(own, middle, enemies).Gap(20).Pad(30, 18).With(Frames.Window()),
            BattleBeginsScreen.Tip()); // many players are still reading the tip when the map has loaded
        waiting.IsOn = countdown.Node.IsOn = false;
        return waiting.Pin(0.5f, 1, 0, BelowScore);
    }

    private static Node BuildTeamColumn(Phrase name, Color color) =>
        Kit.Column(Kit.Text(name, Theme.Small, color, FontWeight.Bold)).Gap(6).Width(330);

    private static Node PlayerRow() => Kit.Row(
        Kit.Name("", Theme.Small).Grow().Named("Name"),
        Kit.Text(out _, Theme.Small, Theme.Soft, side: 1).Named("Tank"));

    /// <summary>A large title that zooms in quickly and then stands still.</summary>
    /// <param name="reasons">Lines below the title. The game shows only one of them.</param>
    private static Node Banner(string name, Phrase words, Color color, params ReadOnlySpan<Phrase> reasons)
    {
        var title = Frames.Text(words.ToString().ToUpperInvariant(), Theme.Huge, color, weight: FontWeight.Bold, hasShade: true);
        var banner = Kit.Column(Kit.Text(title)).Gap(0).Align(0).Size(1100, 130).Pin(0.5f, 0.5f, 0, 205).Named(name);
        banner.With(new Image { Picture = _band, Color = _hudBackground.Fade(0.75f) }, Slides.ShrinkIn(0.25f));
        foreach (var reason in reasons)
            banner.Add(Kit.Text(Frames.Text(reason, Theme.Lead, Theme.Soft, hasShade: true)).Named("Reason"));
        banner.IsOn = false;
        return banner;
    }

    /// <summary>A horizontal band that is opaque in the middle and transparent at both ends.</summary>
    private static readonly Picture _band =
        Gradients.Make("band", 64, 1, Color.White, static (x, _) => 255 * MathF.Sin((x + 0.5f) / 64 * MathF.PI));

    /// <summary>A coloured vignette along the edges of the screen.</summary>
    private static Node BuildVignette(string name, Color color, float strength) =>
        Frames.Stretched(name, new Image { Picture = _edge, Color = color.Fade(strength) }, on: false);

    private static Node Flash()
    {
        var fading = new Animation(0.33f,
            static (node, at) => node.Get<Image>()?.Color = Theme.Bad.Fade(0.8f * (1 - at)));
        return BuildVignette("Flash", Theme.Bad, 0.8f).With(new Animator { { "state", 1, fading } });
    }

    private static readonly Picture _edge = Gradients.Make("edge", 80, 45, Color.White, static (column, row) =>
    {
        var x = MathF.Abs((column + 0.5f) / 40 - 1);
        var y = MathF.Abs((row + 0.5f) / 22.5f - 1);
        var away = Math.Clamp((MathF.Max(x, y) + 0.35f * x * y - 0.72f) / 0.6f, 0, 1);
        return 255 * away * away;
    });

    /// <summary>The hit direction indicator: an arc around the centre of the screen, on the side from which the shot came.</summary>
    private static Node HitDirection(string name, Color color)
    {
        var arc = new Arc { Width = 9, From = -0.07f, To = 0.07f, Color = color.Fade(0) };
        var edge = new Arc { Width = 13, From = -0.073f, To = 0.073f, Color = _hudBackground.Fade(0) };
        var fading = new Animation(0.55f, (_, at) =>
        {
            var left = 1 - at * at;
            (arc.Color, edge.Color) = (color.Fade(0.9f * left), _hudBackground.Fade(0.6f * left));
        });
        return new(name, size: new(334, 334)) { edge, new Node("Arc") { arc }.Fill(2), new Animator { { "state", 1, fading } } };
    }
}
