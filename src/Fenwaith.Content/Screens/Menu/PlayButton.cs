namespace Fenwaith.Content;

/// <summary>The Play button. It also shows how many premium battles are left.</summary>
internal static class PlayButton
{
    public static (Node Node, PlatinumIndicator PremiumBattles) Build(Action onClicked)
    {
        var button = new Button { Clicked = onClicked, Key = Key.Enter };
        var background = new RoundedPanel { Radius = 17, ShadowBlur = 25, ShadowOffset = 6 };
        var icon = new Icon { Shape = IconSet.Play };
        var label = Labels.CreateLabel(UiText.Play, Theme.BigFontSize, alignment: Alignment.Start, weight: FontWeight.Bold);
        var appearance = new ButtonAppearance
        {
            Button = button,
            Background = background,
            Label = label,
            Icon = icon,
            Emphasis = ButtonEmphasis.Primary,
        };

        var detailColor = Theme.PrimaryTextColor.Fade(0.75f);
        var premiumBattles = new PlatinumIndicator
        {
            CountLabel = Labels.CreateLabel("", Theme.SmallFontSize, detailColor, alignment: Alignment.Start),
        };
        var rules = new VisibilityRules();
        var withoutPlatoonHint = rules.ShowIf(static () => Social.Instance.Platoon.State.IsInPlatoon,
            Layout.Text(UiText.WithoutPlatoon, Theme.SmallFontSize, detailColor));
        var texts = Layout.Column(
            Layout.Row(Layout.Text(label), withoutPlatoonHint).Gap(12),
            Layout.Text(premiumBattles.CountLabel).With(premiumBattles)).Gap(0).CrossAlign(Alignment.Start);

        var node = Layout.Row().Gap(24).Align(Alignment.Centre).Size(438, 115).With(button, appearance, rules).Named("Play").WithChildren(
            Layout.CreateStretchedNode("Face", background),
            new Node("Sign") { icon }.Size(42, 42),
            texts);
        return (node, premiumBattles);
    }
}
