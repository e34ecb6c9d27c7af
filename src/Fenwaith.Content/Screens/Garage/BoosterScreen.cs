namespace Fenwaith.Content;

/// <summary>The page on which the player fills the booster slots of the selected vehicle.</summary>
public static class BoosterScreen
{
    public static Node Build(HangarDisplay hangar, UserSettings profile, Wallet wallet)
    {
        var page = new BoosterPage
        {
            Hangar = hangar,
            Profile = profile,
            Wallet = wallet,
            Slots = BoosterSlots.Create(),
            BoosterTiles = [.. Enumerable.Range(0, BoosterKinds.CountPerSlot).Select(static _ => CreateTile())],
            KindLabel = Labels.CreateLabel("", Theme.TitleFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold),
            RatingLabel = Labels.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold),
            NameLabel = Labels.CreateLabel("", Theme.LeadFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold),
            DescriptionLabel = Labels.CreateLabel("", Theme.BodyFontSize, Theme.MutedText, Alignment.Start).WithWrapping(),
            Offer = Offers.Create(),
            RemoveButton = Buttons.BuildSecondaryButton(UiText.RemoveBooster).BlockEarlyClicks(),
        };
        return Pages.BuildSlidingPage("BoosterPanel", page, previewArea: null,
            Pages.BuildHeader(UiText.Boosters, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            WalletDisplay.Build().SlideFrom(SlideAnimations.AboveScreen),
            BoosterSlots.BuildColumn(page.Slots).Pin(PinPoint.Left, insetX: Theme.ScreenMargin).SlideFrom(SlideAnimations.LeftOfScreen),
            BuildDetailsPanel(page).SlideFrom(SlideAnimations.RightOfScreen));
    }

    /// <summary>The boosters for the selected slot, and what the selected booster does and costs.</summary>
    private static Node BuildDetailsPanel(BoosterPage page)
    {
        return Pages.BuildSidePanel(hasBalances: true,
            Layout.Row().Gap(12).WithChildren(
                Layout.Text(page.KindLabel),
                Layout.Space(),
                Layout.Text(UiText.YourRating, Theme.SmallFontSize, Theme.MutedText),
                Layout.Text(page.RatingLabel)),
            Layout.Row([.. page.BoosterTiles.Select(BuildTile)]).Gap(10).Named("Entries"),
            Layout.Space(4),
            Layout.Text(page.NameLabel),
            Layout.Text(page.DescriptionLabel),
            Layout.Space(),
            Frames.BuildDivider(),
            BuildRefillRow(page),
            page.Offer.Node,
            page.RemoveButton.WhenClicked(page.OnClickRemoveButton));

        Node BuildTile(BoosterTile tile, int index) => tile.Node.MakeClickable(() => page.OnClickBooster(index));
    }

    /// <summary>Lets the player choose whether the slot is refilled automatically.</summary>
    private static Node BuildRefillRow(BoosterPage page)
    {
        var refillSwitch = InputControls.CreateSwitch(isOn: false, page.OnClickAutoRefill);
        page.AutoRefillShown += isOn => refillSwitch.IsOn = isOn; // when another slot is selected
        return Layout.Row().Gap(16).WithChildren(
            Icons.BuildIcon(IconSet.Refill, 26, Theme.MutedText),
            Layout.Column().Gap(3).Grow().WithChildren(
                Layout.Text(UiText.RefillAutomatically),
                Layout.BuildWrappedText(UiText.RefillDescription, Theme.SmallFontSize, Theme.MutedText)),
            refillSwitch.Node);
    }

    private static BoosterTile CreateTile()
    {
        var tile = new BoosterUI
        {
            BoosterText = Labels.CreateLabel("", Theme.SmallFontSize, weight: FontWeight.SemiBold),
            Icon = new(),
            UnlockedColor = Theme.PrimaryColor,
            LockedColor = Theme.FaintText,
            Lock = Icons.BuildIcon(IconSet.Lock, 18, Theme.MutedText).Pin(PinPoint.TopRight, 7, 7),
            SelectionMark = Frames.BuildSelectionOutline(),
            BoosterEmitter = SelectionGlow.Build(radius: 38),
        };
        return tile.PlaceOn(Layout.Column().Gap(9).CentreChildren().Size(88, 104).Named("Entry").WithChildren(
            new Node("Icon").Size(36, 36).WithChildren(tile.BoosterEmitter, new Node("Sign") { tile.Icon }.Fill()),
            Layout.Text(tile.BoosterText),
            tile.Lock,
            tile.SelectionMark));
    }
}
