namespace Fenwaith.Content;

/// <summary>The page of a garage, on which players view its vehicles one by one, and select or buy one.</summary>
public static class VehicleSelectionScreen
{
    public static Node Build(HangarParts hangar, GarageShop shop, UserSettings profile)
    {
        var statusLabel = new Label();
        var page = new GaragePage
        {
            Hangar = hangar,
            Shop = shop,
            Profile = profile,
            GarageName = Labels.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.SemiBold, hasOutline: true),
            GarageNames = GarageScreen.GarageNames,
            VehicleName = Labels.CreateLabel("", Theme.TitleFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold),
            Tier = VehicleViews.CreateTier(),
            OwnedBadge = Badges.BuildChip(statusLabel, Theme.SuccessColor, IconSet.Check),
            OwnedBadgeLabel = statusLabel,
            Stats = CreateStatBars(),
            Pager = Pagers.Create(GarageRows.MaxVehicles),
            Offer = Offers.Create(),
            DarkOverlay = BuildDarkOverlay(),
        };
        page.VehicleName.Spacing = 1.2f;
        var previewArea = new Node("Stand").Fill()
            .WithChildren(page.DarkOverlay, Pages.BuildPreviewArea(page.SwitchVehicle, page.OnVehicleTapped));
        return Pages.BuildSlidingPage("VehicleSelectorInfouUI", page, previewArea,
            Pages.BuildHeader(page.GarageName, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            WalletDisplay.Build().SlideFrom(SlideAnimations.AboveScreen),
            Pages.BuildSidePanel(hasBalances: true,
                Layout.Row(page.Tier.Node, Layout.Text(page.VehicleName), Layout.Space(), page.OwnedBadge).Gap(12),
                Layout.Space(),
                page.Stats.Node,
                Layout.Space(), // twice, so that the stats are above the middle
                Layout.Space(),
                page.Offer.Node).SlideFrom(SlideAnimations.RightOfScreen),
            Pagers.Build(page.Pager, page.SwitchVehicle).Pin(PinPoint.Bottom, Pages.PreviewAreaCentreX, 44)
                .SlideFrom(SlideAnimations.BelowScreen));
    }

    /// <summary>Darkens the hangar until the player can tap the vehicle.</summary>
    private static Node BuildDarkOverlay()
    {
        var fade = new Fade { Opacity = 0 };
        return Backdrops.BuildDarkOverlay(0.5f).With(fade, new DimUntilPressable { Fade = fade, BlockedOpacity = 1, PressableOpacity = 0 });
    }

    private static VehicleStatBars CreateStatBars()
    {
        var statNames = VehicleSummary.StatNames;
        var infoBars = new VehicleStatBars
        {
            ValueLabels = [.. statNames.Select(static _ => Labels.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold))],
            Bars = [.. statNames.Select(static _ => new RoundedPanel())],
        };
        return infoBars.PlaceOn(Layout.Column([.. statNames.Select(BuildStat)]).Gap(27).Named("Figures"));

        Node BuildStat(Phrase name, int index) => Layout.Column().Gap(7).WithChildren(
            Layout.Row(
                Layout.Text(name, Theme.BodyFontSize, Theme.MutedText),
                Layout.Space(),
                Layout.Text(infoBars.ValueLabels[index])),
            ProgressBars.BuildProgressBar(infoBars.Bars[index], Theme.TextColor));
    }
}
