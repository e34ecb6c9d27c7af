namespace Fenwaith.Content;

/// <summary>The medals that a player has won in a battle.</summary>
internal static class Medals
{
    private const float Width = 214; // two medals fit beside each other into the reward panel

    public static IEnumerable<(VectorIcon Icon, Phrase Name, int Gold)> GetWonBy(PlayerStats player) =>
        from wonMedal in player.Reward.Medals
        let medal = MedalDesign.All.First(medal => medal.Type == wonMedal.Type)
        select (medal.Icon, medal.Name, wonMedal.Gold);

    public static Node Build(VectorIcon icon, Phrase name, int gold)
    {
        var sparks = LightBurst.Create();
        sparks.Play(); // the sparks start as soon as the medal appears
        var background = new RoundedPanel { Radius = 29, Color = Theme.Gold.Fade(0.14f) }.WithBorder(Theme.Gold, width: 2);
        var medal = Layout.Row().Gap(10).Width(Width).With(Banners.CreateShrinkAnimator(seconds: 0.3f)).Named(name.Name).WithChildren(
            Layout.Column(sparks.Node, Icons.BuildIcon(icon, 31, Theme.Gold)).CentreChildren().Size(58, 58).With(background),
            Layout.Column().Gap(3).CrossAlign(Alignment.Start).WithChildren(
                Layout.Text(name, Theme.SmallFontSize, weight: FontWeight.SemiBold),
                Prices.BuildMoney(gold, isGold: true, Theme.SmallFontSize, Theme.Gold)));
        medal.Area.Pivot = new(0, 0.5f); // keeps the medal's icon inside the panel while the medal zooms in
        return medal;
    }
}
