namespace Fenwaith.Content;

/// <summary>
/// The large titles that announce the start and the result of a battle, and the messages about flags. They zoom in quickly and then stand
/// still.
/// </summary>
internal static class Banners
{
    /// <summary>A horizontal band that is opaque in the middle and transparent at both ends.</summary>
    private static readonly Picture _backgroundImage =
        Gradients.CreateGradient("band", 64, 1, Color.White, static (x, _) => 255 * MathF.Sin((x + 0.5f) / 64 * MathF.PI));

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
        var banner = Layout.Column(Layout.Text(title)).Gap(0).Align(Alignment.Centre).Size(1100, 130).Pin(0.5f, 0.5f, 0, 205).Named(name)
            .With(background, SlideAnimations.CreateShrinkAnimator(0.25f)).WithChildren(reasons);
        banner.IsOn = false;
        return banner;
    }

    private static Node BuildReason(Phrase text) =>
        Layout.Text(Labels.CreateLabel(text, Theme.LeadFontSize, Theme.MutedText, hasOutline: true)).Named("Reason");

    public static FlagMessages CreateFlagMessages()
    {
        var messages = new FlagMessages
        {
            BringFlagHome = BuildFlagMessage("BringFlag", UiText.BringFlagHome, Theme.PrimaryColor),
            OwnFlagMissing = BuildFlagMessage("FlagMissing", UiText.RecoverOurFlagFirst, Theme.Enemy),
            OwnFlagReturned = BuildFlagMessage("FlagReturned", UiText.OurFlagIsBack, Theme.Friend),
            OwnFlagTaken = BuildFlagMessage("FlagStolen", UiText.OurFlagTaken, Theme.Enemy),
            EnemyFlagTaken = BuildFlagMessage("FlagTaken", UiText.TheirFlagTaken, Theme.Friend),
        };
        return messages.PlaceOn(Layout.Column().Gap(8).CrossAlign(Alignment.Centre)
            .Pin(0.5f, 1, 0, ObjectiveMarkers.StatesBottom).Named("News")
            .WithChildren(
                BuildFlagProgressBar(),
                messages.BringFlagHome,
                messages.OwnFlagMissing,
                messages.OwnFlagReturned,
                messages.OwnFlagTaken,
                messages.EnemyFlagTaken));
    }

    private static Node BuildFlagMessage(string name, Phrase text, Color color)
    {
        var growAnimation = new Animation(0.2f, static (node, progress) => node.LocalScale = new(0.85f + 0.15f * MathF.Sqrt(progress)));
        var message = Layout.Row().Gap(12).Pad(26, 0).Height(54).Named(name).WithChildren(
            Icons.BuildIcon(IconSet.Flag, 26, color),
            Layout.Text(text, Theme.LeadFontSize, weight: FontWeight.SemiBold));
        message.With(Frames.CreatePanel(27), new Animator(autoPlay: true) { { "", growAnimation } }).IsOn = false;
        return message;
    }

    /// <summary>The progress bar for taking a flag and for delivering it.</summary>
    private static Node BuildFlagProgressBar()
    {
        var progressBar = new RoundedPanel();
        var claimBar = new FlagClaimBar
        {
            Panel = Layout.Column().Gap(8).Pad(20, 9).With(Frames.CreatePanel()),
            Text = Labels.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold),
            Progress = new(progressBar),
        };
        claimBar.Panel.WithChildren(
            Layout.Row(Icons.BuildIcon(IconSet.Flag, 26, Theme.PrimaryColor), Layout.Text(claimBar.Text)).Gap(12),
            ProgressBars.BuildProgressBar(progressBar, Theme.PrimaryColor, 14)).IsOn = false;
        return Layout.Column(claimBar.Panel).With(claimBar).Named("FlagClaim");
    }
}
