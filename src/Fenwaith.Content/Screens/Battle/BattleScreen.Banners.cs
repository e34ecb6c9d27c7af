namespace Fenwaith.Content;

// Temporary elements in the centre of the screen: the panel that is shown while the battle waits for players, banners, and hit indicators.
public static partial class BattleScreen
{
    private static Node BuildWaitingPanel(out Label textLabel, out Label countdownLabel, out RoundedPanel progressBar)
    {
        textLabel = Frames.CreateLabel(UiText.WaitingForPlayers, Theme.LeadFontSize);
        progressBar = new RoundedPanel { Radius = 4, Color = Theme.PrimaryColor };
        var ownTeam = BuildTeamColumn(UiText.YourTeam, GameConfig.myteamColor);
        var enemies = BuildTeamColumn(UiText.Enemies, GameConfig.enemyColor);
        var teams = new PanelTeamListuUI
        {
            OwnTeamRows = ownTeam,
            EnemyTeamRows = enemies,
            templateTeammate = new(BuildPlayerRow),
            templateRival = new(BuildPlayerRow),
        };
        var centreColumn = Layout.Column().Gap(14).CrossAlign(0).Align(0).Width(230).WithChildren(
            Layout.Text(textLabel),
            Layout.BuildNumber(out countdownLabel, Theme.HugeFontSize, Theme.PrimaryColor).Named("Countdown"),
            new Node("Progress") { Frames.CreateSunkenBackground(4), Frames.CreateStretchedNode("Bar", progressBar) }.Size(200, 8));
        var panel = Layout.Column().With(teams).Named("Waiting").WithChildren(
            Layout.CreateStretchedRow(ownTeam, centreColumn, enemies).Gap(20).Pad(30, 18).With(Frames.CreateWindowBackground()),
            // the tip is still shown here, because many players haven't finished reading it when the map has loaded
            BattleBeginsScreen.BuildTip());
        panel.IsOn = countdownLabel.Node.IsOn = false;
        return panel.Pin(0.5f, 1, 0, ScoreBottom);
    }

    private static Node BuildTeamColumn(Phrase name, Color color) =>
        Layout.Column(Layout.Text(name, Theme.SmallFontSize, color, FontWeight.Bold)).Gap(6).Width(330);

    private static Node BuildPlayerRow() => Layout.Row(
        Layout.BuildName("", Theme.SmallFontSize).Grow().Named("Name"),
        Layout.Text(out _, Theme.SmallFontSize, Theme.MutedText, alignment: 1).Named("Tank"));

    /// <summary>A large title that zooms in quickly and then stands still.</summary>
    /// <param name="reasons">Lines below the title. The game shows only one of them.</param>
    private static Node BuildBanner(string name, Phrase text, Color color, params ReadOnlySpan<Phrase> reasons)
    {
        var title = Frames.CreateLabel(text.ToString().ToUpperInvariant(), Theme.HugeFontSize, color, weight: FontWeight.Bold,
            hasOutline: true);
        var banner = Layout.Column(Layout.Text(title)).Gap(0).Align(0).Size(1100, 130).Pin(0.5f, 0.5f, 0, 205).Named(name);
        banner.With(new Image { Picture = _bannerImage, Color = _hudBackground.Fade(0.75f) }, SlideAnimations.CreateShrinkAnimator(0.25f));
        foreach (var reason in reasons)
            banner.Add(Layout.Text(Frames.CreateLabel(reason, Theme.LeadFontSize, Theme.MutedText, hasOutline: true)).Named("Reason"));
        banner.IsOn = false;
        return banner;
    }

    /// <summary>A horizontal band that is opaque in the middle and transparent at both ends.</summary>
    private static readonly Picture _bannerImage =
        Gradients.CreateGradient("band", 64, 1, Color.White, static (x, _) => 255 * MathF.Sin((x + 0.5f) / 64 * MathF.PI));

    /// <summary>A coloured vignette along the edges of the screen.</summary>
    private static Node BuildVignette(string name, Color color, float opacity) =>
        Frames.CreateStretchedNode(name, new Image { Picture = _vignetteImage, Color = color.Fade(opacity) }, isOn: false);

    private static Node BuildFlash()
    {
        var fadeAnimation = new Animation(0.33f,
            static (node, progress) => node.Get<Image>()?.Color = Theme.DangerColor.Fade(0.8f * (1 - progress)));
        return BuildVignette("Flash", Theme.DangerColor, 0.8f).With(new Animator { { "state", 1, fadeAnimation } });
    }

    private static readonly Picture _vignetteImage = Gradients.CreateGradient("edge", 80, 45, Color.White, static (column, row) =>
    {
        var x = MathF.Abs((column + 0.5f) / 40 - 1);
        var y = MathF.Abs((row + 0.5f) / 22.5f - 1);
        var edgeDistance = Math.Clamp((MathF.Max(x, y) + 0.35f * x * y - 0.72f) / 0.6f, 0, 1);
        return 255 * edgeDistance * edgeDistance;
    });

    /// <summary>The hit direction indicator: an arc around the centre of the screen, on the side from which the shot came.</summary>
    private static Node BuildHitIndicator(string name, Color color)
    {
        var arc = new Arc { Width = 9, StartFraction = -0.07f, EndFraction = 0.07f, Color = color.Fade(0) };
        var outline = new Arc { Width = 13, StartFraction = -0.073f, EndFraction = 0.073f, Color = _hudBackground.Fade(0) };
        var fadeAnimation = new Animation(0.55f, (_, progress) =>
        {
            var opacity = 1 - progress * progress;
            (arc.Color, outline.Color) = (color.Fade(0.9f * opacity), _hudBackground.Fade(0.6f * opacity));
        });
        return new(name, size: new(334, 334)) { outline, new Node("Arc") { arc }.Fill(2), new Animator { { "state", 1, fadeAnimation } } };
    }
}
