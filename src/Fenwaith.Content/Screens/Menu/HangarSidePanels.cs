namespace Fenwaith.Content;

/// <summary>The panels at both edges of the main menu: boosters, and rating, messages and awards.</summary>
internal static class HangarSidePanels
{
    public static Node BuildLeft()
    {
        var headingLabel = Labels.CreateLabel(UiText.Boosters, Theme.SmallFontSize, Theme.MutedText, Alignment.Start, FontWeight.SemiBold,
            hasOutline: true);
        var panel = new LeftPanelController { Slots = BoosterSlots.Create() };
        return Layout.Column(Layout.Text(headingLabel), BoosterSlots.BuildColumn(panel.Slots)).CrossAlign(Alignment.Start)
            .Named("LeftPanel")
            .Pin(PinPoint.Left, Theme.ScreenMargin, 42).SlideFrom(SlideAnimations.LeftOfScreen, panel.Slide).With(panel);
    }

    public static Node BuildRight()
    {
        var rules = new VisibilityRules();
        var panel = new RightPanelController
        {
            VRValue = Labels.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.SemiBold),
            AchievementButton = AwardsButton.Create(),
        };
        return Layout.Column().Gap(12).Width(214).Named("RightPanel").WithChildren(
            Layout.Column().Gap(2).Pad(16, 14).MakeClickable(RightPanelController.OnClickRating).Named("Rating").WithChildren(
                Layout.Text(UiText.Rating, Theme.SmallFontSize, Theme.MutedText, alignment: Alignment.Centre),
                Layout.Text(panel.VRValue)),
            rules.ShowIf(static () => SocialPage.IsAvailable, UnreadBadge.BuildMessagesButton()),
            panel.AchievementButton.Button,
            BuildPremiumButton())
            .Pin(PinPoint.Right, Theme.ScreenMargin, 85).SlideFrom(SlideAnimations.RightOfScreen, panel.Slide).With(rules, panel);
    }

    private static Node BuildPremiumButton()
    {
        var button = Layout.Row(Icons.BuildIcon(IconSet.Diamond, 21, Theme.Premium), Layout.Text(UiText.Premium)).Named("Premium");
        button.Gap(16).Pad(18, 0).Height(55).MakeClickable(PlatinumButtonController.OnClick);
        return Layout.Column(button).With(new PlatinumButtonController { Button = button });
    }
}
