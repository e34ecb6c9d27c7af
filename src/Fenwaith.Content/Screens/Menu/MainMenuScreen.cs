namespace Fenwaith.Content;

/// <summary>The main menu. Its panels lie along the edges, so that the vehicle in the centre stays visible.</summary>
public static class MainMenuScreen
{
    public static Node[] BuildWithHangar()
    {
        var profile = UserSettings.Instance;
        var (hangar, hangarParts) = Hangar.Build(profile);
        return [hangar, Build(hangarParts, profile, UserManager.Instance.Wallet)];
    }

    private static Node Build(HangarParts hangar, UserSettings profile, Wallet wallet)
    {
        var menu = new MenuManager { Sound = new Speaker() };
        var shop = new GarageShop(profile, wallet, hangar.Garages);
        shop.Sold += Game.MenuSounds.PlayPurchase;
        return new Node("MenuScreen")
        {
            new ScreenLayer(),
            menu,
            menu.Sound,
            BoosterSlots.CreateIconList(),
            Backdrops.BuildEdgeGradients(),
            TopPanel.Build(),
            HangarSidePanels.BuildLeft(),
            HangarSidePanels.BuildRight(),
            MenuList.Build(),
            BottomPanel.Build(),
            OptionsScreen.Build(),
            AccountScreen.Build(),
            GarageScreen.Build(hangar.Garages, profile),
            VehicleSelectionScreen.Build(hangar, shop, profile),
            ShowroomScreen.BuildVehiclePage(hangar.Display, shop, profile),
            ShowroomScreen.BuildWeaponPage(hangar.Display, shop, profile),
            ComparisonScreen.Build(profile),
            UpgradeScreen.Build(hangar, shop, profile),
            BoosterScreen.Build(hangar.Display, profile, wallet),
            StatisticsScreen.Build(profile),
            AchievementScreen.Build(profile),
            ShopScreen.Build(profile, wallet, Checkout.Instance),
            MessagesScreen.Build(Social.Instance, profile),
            ModerationScreen.Build(Social.Instance.PublicChat),
            ClanRatingScreen.Build(Social.Instance.Clan, profile),
            EraScreen.Build(),
            Dialogs.BuildEscapeButton(menu.GoBack),
            BuildFrameRate(),
        }.WithKeyboardNavigation();
    }

    private static Node BuildFrameRate()
    {
        var label = Labels.CreateNumberLabel("", Theme.SmallFontSize, Theme.FaintText);
        label.IsEnabled = false;
        return new Node("Fps") { label, new FpsMeter(), new FpsView { Label = label } }.Pin(PinPoint.Top, insetY: -30);
    }
}
