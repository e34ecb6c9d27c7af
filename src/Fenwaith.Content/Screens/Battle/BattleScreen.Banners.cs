namespace Fenwaith.Content;

// What covers the middle for a moment: waiting, large words, hits.
public static partial class BattleScreen
{
    private static (Node Node, Label Text, Label Countdown, Plate Bar, PanelTeamListuUI Teams) Waiting()
    {
        const float width = 860, barWidth = 360;
        var (text, countdown) = (Frames.Text(Words.WaitingForPlayers, Theme.Lead), Frames.Number("", Theme.Huge, Theme.Action));
        var bar = new Plate { Radius = 4, Color = Theme.Action };
        var teams = new PanelTeamListuUI { templateTeammate = new(static () => PlayerRow(-1)), templateRival = new(static () => PlayerRow(1)), rowDistance = 34 };
        return (new("Waiting", at: new(0, 60, 0), size: new(width, 400), on: false)
        {
            Frames.Window(),
            new Node("Text", at: new(0, 155, 0), size: new(width, 40)) { text },
            new Node("Countdown", at: new(0, 150, 0), size: new(width, 80), on: false) { countdown },
            new Node("Progress", at: new(0, 122, 0), size: new(barWidth, 8)) { Frames.Well(4), new Node("Bar", size: new(barWidth, 8)) { bar } },
            new Node("OwnSide", at: new(-210, 88, 0), size: new(360, 30)) { Frames.Text(Words.YourSide, Theme.Small, GameConfig.myteamColor, side: -1, weight: FontWeight.Bold) },
            new Node("Enemies", at: new(210, 88, 0), size: new(360, 30)) { Frames.Text(Words.Enemies, Theme.Small, GameConfig.enemyColor, side: -1, weight: FontWeight.Bold) },
            new Node("Teams", at: new(0, 50, 0), size: new(width, 40)) { teams },
        }, text, countdown, bar, teams);
    }

    private static Node PlayerRow(int side) => new("Player", at: new(side * 210, 0, 0), size: new(360, 30))
    {
        new Node("Name", size: new(360, 30)) { Frames.Text("", Theme.Small, side: -1, weight: FontWeight.SemiBold) }, new Node("Tank", size: new(360, 30)) { Frames.Text("", Theme.Small, Theme.Soft, side: 1) },
    };

    /// <summary>Large words that come in quickly and stay calm.</summary>
    private static Node Banner(string name, Phrase words, Phrase? reason, Color color)
    {
        var banner = new Node(name, at: new(0, 205, 0), size: new(1100, 130), on: false)
        {
            new Image { Picture = _band, Color = _shade.Fade(0.75f) }, new Node("Words", at: new(0, reason == null ? 0 : 14, 0), size: new(1200, 90)) { Frames.Text(words.ToString().ToUpperInvariant(), Theme.Huge, color, weight: FontWeight.Bold, hasShade: true) },
            new Motions { { "", new Motion(0.25f, static (node, at) => node.LocalScale = new(1.5f - 0.5f * MathF.Sqrt(at))) } },
        };
        if (reason != null) banner.Add(new Node("Reason", at: new(0, -40, 0), size: new(1200, 30)) { Frames.Text(reason, Theme.Lead, Theme.Soft, hasShade: true) });
        return banner;
    }

    /// <summary>Full in the middle, clear at both ends.</summary>
    private static readonly Picture _band = new("band", 64, 1, [.. Enumerable.Range(0, 64).SelectMany(static x => new byte[] { 255, 255, 255, (byte)(255 * MathF.Sin((x + 0.5f) / 64 * MathF.PI)) })]);

    /// <summary>Colours the edges of the screen.</summary>
    private static Node Edge(string name, Color color, float strength) => Frames.Stretched(name, new Image { Picture = _edge, Color = color.Fade(strength) }, on: false);

    private static Node Flash()
    {
        var flash = Edge("Flash", Theme.Bad, 0.8f);
        flash.Add(new Motions { { "state", 1, new Motion(0.33f, static (node, at) => { if (node.Get<Image>() is { } image) image.Color = Theme.Bad.Fade(0.8f * (1 - at)); }) } });
        return flash;
    }

    private static readonly Picture _edge = new("edge", 80, 45, [.. Enumerable.Range(0, 80 * 45).SelectMany(static i =>
    {
        var (x, y) = (MathF.Abs((i % 80 + 0.5f) / 40 - 1), MathF.Abs((i / 80 + 0.5f) / 22.5f - 1));
        var away = Math.Clamp((MathF.Max(x, y) + 0.35f * x * y - 0.72f) / 0.6f, 0, 1);
        return new byte[] { 255, 255, 255, (byte)(255 * away * away) };
    })]);

    /// <summary>An arc around the middle, on the side from which the shot came.</summary>
    private static Node ShotFrom(string name, Color color)
    {
        var arc = new Arc { Width = 9, From = -0.07f, To = 0.07f, Color = color.Fade(0) };
        return new(name, size: new(330, 330)) { arc, new Motions { { "state", 1, new Motion(0.55f, (_, at) => arc.Color = color.Fade(0.9f * (1 - at * at))) } } };
    }

    private static Node Ping()
    {
        var label = Frames.Number("", Theme.Small, side: 1);
        label.HasShade = true;
        return new("Ping", at: new(Right - 118, Top - 24, 0), size: new(110, 26)) { label, new PingLabel { Label = label, GoodColor = Theme.Good, UsualColor = Theme.Action, BadColor = Theme.Bad } };
    }
}
