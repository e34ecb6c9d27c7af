namespace Fenwaith.Content;

/// <summary>The effects on the screen that show the player that their vehicle was hit, and from where.</summary>
internal static class HitEffects
{
    /// <summary>A red vignette that is shown while the vehicle is almost destroyed.</summary>
    public static Node BuildDangerVignette() => BuildVignette("Danger", 0xE0392E, opacity: 0.36f);

    public static OwnHitDisplay Create() => new()
    {
        Flash = CreateFlash(),
        DamageIndicator = CreateIndicator("HitIndicator", Theme.DangerColor),
        RicochetIndicator = CreateIndicator("RicoIndicator", Theme.TextColor),
    };

    private static BriefFlash CreateFlash()
    {
        var fadeAnimation = new Animation(0.33f,
            static (node, progress) => node.Get<Image>()?.Color = Theme.DangerColor.Fade(0.8f * (1 - progress)));
        var flash = new BriefFlash { Seconds = 0.333f, Animator = new() { { "state", 1, fadeAnimation } } };
        return flash.PlaceOn(BuildVignette("Flash", Theme.DangerColor, opacity: 0.8f).With(flash.Animator));
    }

    private static Node BuildVignette(string name, Color color, float opacity) =>
        Layout.CreateStretchedNode(name, new Image { Picture = _vignetteImage, Color = color.Fade(opacity) }, isOn: false);

    private static readonly Picture _vignetteImage = Gradients.CreateGradient("edge", width: 80, 45, Color.White, static (column, row) =>
    {
        var x = MathF.Abs((column + 0.5f) / 40 - 1);
        var y = MathF.Abs((row + 0.5f) / 22.5f - 1);
        var edgeDistance = Math.Clamp((MathF.Max(x, y) + 0.35f * x * y - 0.72f) / 0.6f, 0, 1);
        return 255 * edgeDistance * edgeDistance;
    });

    /// <summary>The hit direction indicator: an arc on the side from which the shot came.</summary>
    private static HitIndicator CreateIndicator(string name, Color color)
    {
        var arc = new Arc { Width = 9, StartFraction = -0.07f, EndFraction = 0.07f, Color = color.Fade(0) };
        var outline = new Arc { Width = 13, StartFraction = -0.073f, EndFraction = 0.073f, Color = BattleScreen.HudBackground.Fade(0) };
        var fadeAnimation = new Animation(0.55f, (_, progress) =>
        {
            var opacity = 1 - progress * progress;
            arc.Color = color.Fade(0.9f * opacity);
            outline.Color = BattleScreen.HudBackground.Fade(0.6f * opacity);
        });
        var indicator = new HitIndicator { Animator = new() { { "state", 1, fadeAnimation } } };
        return indicator.PlaceOn(new Node(name, size: new(334, 334)) { outline, new Node("Arc") { arc }.Fill(2), indicator.Animator });
    }
}
