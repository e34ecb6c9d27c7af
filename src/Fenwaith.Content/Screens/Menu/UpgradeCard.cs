namespace Fenwaith.Content;

/// <summary>The card of one upgrade in the main menu, with its stars, its progress and a countdown.</summary>
internal static class UpgradeCard
{
    public static UpgradeTile Create(UpgradeKind kind, Phrase name, VectorIcon icon)
    {
        var stars = StarRow.Create();
        var progressBar = new RoundedPanel
        {
            Radius = 5,
            Color = Theme.SuccessColor.Mix(Color.White, 0.22f),
            BottomColor = Theme.SuccessColor,
        };
        var timerLabel = Labels.CreateNumberLabel("", Theme.TinyFontSize, Theme.PrimaryTextColor);
        var card = new UpgradeTile
        {
            Kind = kind,
            Stars = stars.BrightStars,
            EmptyStars = stars.EmptyStars,
            ProgressBar = progressBar,
            Timer = Badges.BuildBadge(timerLabel, Theme.PrimaryColor).Named("Timer"),
            TimerLabel = timerLabel,
            CompletionEffect = LightBurst.Create(),
        };
        var heading = Layout.Row().Gap(14).WithChildren(
            Icons.BuildIcon(icon, 40),
            Layout.Column(Layout.Text(name, weight: FontWeight.SemiBold), stars.Node).Gap(5).CrossAlign(Alignment.Start));
        var node = Layout.Column().Gap(14).Pad(17, 0).Align(Alignment.Centre).Size(208, 115).Named(name.Name).WithChildren(
            heading,
            ProgressBars.BuildSmallBar(progressBar).Height(10),
            card.Timer,
            card.CompletionEffect.Node);
        return card.PlaceOn(node.MakeClickable(() => UpgradePage.Instance?.Open(kind)));
    }
}
