namespace Fenwaith.Content;

/// <summary>Messages about the teams' flags. Each is hidden until the game shows it for a moment.</summary>
internal sealed class FlagMessages
{
    public FlagMessages() =>
        Node = Layout.Column().Gap(8).CrossAlign(0).Pin(0.5f, 1, 0, BattleScreen.ObjectiveStatesBottom).Named("News")
            .WithChildren(BuildProgressBar(), BringFlagHome, OwnFlagMissing, OwnFlagReturned, OwnFlagTaken, EnemyFlagTaken);

    public Node Node { get; }
    public Node BringFlagHome { get; } = BuildMessage("BringFlag", UiText.BringFlagHome, Theme.PrimaryColor);

    /// <summary>Says that the player has to recover the own flag before the enemy's flag counts.</summary>
    public Node OwnFlagMissing { get; } = BuildMessage("FlagMissing", UiText.RecoverOurFlagFirst, Theme.Enemy);
    public Node OwnFlagReturned { get; } = BuildMessage("FlagReturned", UiText.OurFlagIsBack, Theme.Friend);
    public Node OwnFlagTaken { get; } = BuildMessage("FlagStolen", UiText.OurFlagTaken, Theme.Enemy);
    public Node EnemyFlagTaken { get; } = BuildMessage("FlagTaken", UiText.TheirFlagTaken, Theme.Friend);

    private static Node BuildMessage(string name, Phrase text, Color color)
    {
        var growAnimation = new Animation(0.2f, static (node, progress) => node.LocalScale = new(0.85f + 0.15f * MathF.Sqrt(progress)));
        var message = Layout.Row().Gap(12).Pad(26, 0).Height(54).Named(name).WithChildren(
            UiElements.BuildIcon(IconSet.Flag, 26, color),
            Layout.Text(text, Theme.LeadFontSize, weight: FontWeight.SemiBold));
        message.With(Frames.CreatePanel(27), new Animator(autoPlay: true) { { "", growAnimation } }).IsOn = false;
        return message;
    }

    /// <summary>The progress bar for taking a flag and for delivering it.</summary>
    private static Node BuildProgressBar()
    {
        var progressBar = new RoundedPanel();
        var claimBar = new FlagClaimBar
        {
            Panel = Layout.Column().Gap(8).Pad(20, 9).With(Frames.CreatePanel()),
            Text = Frames.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold),
            Progress = new(progressBar),
        };
        claimBar.Panel.WithChildren(
            Layout.Row(UiElements.BuildIcon(IconSet.Flag, 26, Theme.PrimaryColor), Layout.Text(claimBar.Text)).Gap(12),
            UiElements.BuildProgressBar(progressBar, Theme.PrimaryColor, 14)).IsOn = false;
        return Layout.Column(claimBar.Panel).With(claimBar).Named("FlagClaim");
    }
}
