namespace Fenwaith.Content;

/// <summary>The large titles at the start and the end of a battle. They zoom in quickly and then stand still.</summary>
internal static class Banners
{
    /// <summary>A horizontal band that is opaque in the middle and transparent at both ends.</summary>
    private static readonly Picture _backgroundImage =
        Gradients.CreateGradient("band", width: 64, height: 1, Color.White, static (x, _) => 255 * MathF.Sin((x + 0.5f) / 64 * MathF.PI));

    /// <param name="mapPositions">If they include flags or bases, a team can also win the battle by capturing those.</param>
    public static BattleBanners Create(BattlePositions? mapPositions)
    {
        var (objective, victoryReason, defeatReason) = mapPositions switch
        {
            { Flags: not null } => (UiText.CaptureTheirFlag, UiText.CapturedEnemyFlag, UiText.OurFlagIsLost),
            { Bases: not null } => (UiText.CaptureTheirBase, UiText.CapturedEnemyBase, UiText.OurBaseIsLost),
            _ => (UiText.DestroyThemAll, UiText.EnemiesDestroyed, UiText.TeamDestroyed),
        };
        return new()
        {
            Start = BuildBanner("Start", UiText.Fight, Theme.PrimaryColor, BuildReason(objective)),
            Draw = BuildBanner("Draw", UiText.Draw, Theme.TextColor),
            Victory = CreateResult("Victory", UiText.Victory, Theme.SuccessColor, UiText.EnemiesDestroyed, victoryReason),
            Defeat = CreateResult("Defeat", UiText.Defeat, Theme.DangerColor, UiText.TeamDestroyed, defeatReason),
        };
    }

    private static ResultBanner CreateResult(string name, Phrase text, Color color, Phrase destructionText, Phrase objectiveText)
    {
        var (destructionReason, objectiveReason) = (BuildReason(destructionText), BuildReason(objectiveText));
        return new(BuildBanner(name, text, color, destructionReason, objectiveReason), objectiveReason, destructionReason);
    }

    private static Node BuildBanner(string name, Phrase text, Color color, params ReadOnlySpan<Node> reasons)
    {
        var title = Labels.CreateLabel(text.ToString().ToUpperInvariant(), Theme.HugeFontSize, color, weight: FontWeight.Bold,
            hasOutline: true);
        var background = new Image { Picture = _backgroundImage, Color = BattleScreen.HudBackground.Fade(0.75f) };
        var banner = Layout.Column(Layout.Text(title)).Gap(0).Align(Alignment.Centre).Size(1100, 130).Named(name)
            .Pin(PinPoint.Centre, insetY: 205).With(background, CreateShrinkAnimator(seconds: 0.25f)).WithChildren(reasons);
        banner.IsOn = false;
        return banner;
    }

    /// <summary>Shows a node enlarged and shrinks it to its normal size, each time the node is switched on.</summary>
    public static Animator CreateShrinkAnimator(float seconds) => new(autoPlay: true)
    {
        new(seconds, static (node, progress) => node.LocalScale = new(1.5f - 0.5f * MathF.Sqrt(progress))),
    };

    private static Node BuildReason(Phrase text) =>
        Layout.Text(Labels.CreateLabel(text, Theme.LeadFontSize, Theme.MutedText, hasOutline: true)).Named("Reason");
}
