namespace Fenwaith.Content;

/// <summary>The messages about the teams' flags, and the progress bar for a player who is taking or delivering one.</summary>
internal static class FlagMessageView
{
    public static FlagMessages Create()
    {
        var messages = new FlagMessages
        {
            BringFlagHome = BuildMessage("BringFlag", UiText.BringFlagHome, Theme.PrimaryColor),
            OwnFlagMissing = BuildMessage("FlagMissing", UiText.RecoverOurFlagFirst, Theme.Enemy),
            OwnFlagReturned = BuildMessage("FlagReturned", UiText.OurFlagIsBack, Theme.Friend),
            OwnFlagTaken = BuildMessage("FlagStolen", UiText.OurFlagTaken, Theme.Enemy),
            EnemyFlagTaken = BuildMessage("FlagTaken", UiText.TheirFlagTaken, Theme.Friend),
        };
        return messages.PlaceOn(Layout.Column().Gap(8).CrossAlign(Alignment.Centre)
            .Pin(PinPoint.Top, insetY: ObjectiveMarkers.StatesBottom).Named("News")
            .WithChildren(
                BuildProgressBar(),
                messages.BringFlagHome,
                messages.OwnFlagMissing,
                messages.OwnFlagReturned,
                messages.OwnFlagTaken,
                messages.EnemyFlagTaken));
    }

    private static Node BuildMessage(string name, Phrase text, Color color)
    {
        var growAnimation = new Animation(0.2f, static (node, progress) => node.LocalScale = new(0.85f + 0.15f * MathF.Sqrt(progress)));
        var message = Layout.Row().Gap(12).Pad(26, 0).Height(54).Named(name).WithChildren(
            Icons.BuildIcon(IconSet.Flag, 26, color),
            Layout.Text(text, Theme.LeadFontSize, weight: FontWeight.SemiBold));
        message.With(Frames.CreatePanel(radius: 27), new Animator(autoPlay: true) { { "", growAnimation } }).IsOn = false;
        return message;
    }

    private static Node BuildProgressBar()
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
            ProgressBars.BuildProgressBar(progressBar, Theme.PrimaryColor, height: 14)).IsOn = false;
        return Layout.Column(claimBar.Panel).With(claimBar).Named("FlagClaim");
    }
}
