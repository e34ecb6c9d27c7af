namespace Fenwaith.Content;

/// <summary>
/// The main menu. Its panels lie along the edges, so that the vehicle in the centre stays visible, and only the Play button stands out.
/// </summary>
public static class MainMenuScreen
{
    /// <summary>The main menu with all its pages.</summary>
    public static Node Build(HangarParts hangar)
    {
        var menu = new MenuManager { Sound = new Speaker() };
        var shop = new GarageShop(UserSettings.Instance, UserManager.Instance.Wallet, hangar.Garages);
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
            GarageScreen.Build(hangar.Garages),
            VehicleSelectionScreen.Build(hangar, shop),
            ShowroomScreen.BuildVehiclePage(hangar.Display, shop),
            ShowroomScreen.BuildWeaponPage(hangar.Display, shop),
            ComparisonScreen.Build(),
            UpgradeScreen.Build(hangar, shop),
            BoosterScreen.Build(hangar.Display),
            StatisticsScreen.Build(),
            AchievementScreen.Build(),
            ShopScreen.Build(),
            MessagesScreen.Build(),
            ModerationScreen.Build(),
            ClanRatingScreen.Build(),
            EraScreen.Build(),
            Dialogs.CloseOnEscape(menu.GoBack),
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
