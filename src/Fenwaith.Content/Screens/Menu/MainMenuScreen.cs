namespace Fenwaith.Content;

/// <summary>
/// The main menu. Its panels lie along the edges, so that the vehicle in the centre stays visible, and only the Play button stands out.
/// </summary>
public static class MainMenuScreen
{
    /// <summary>The main menu with all its pages.</summary>
    public static Node Build()
    {
        var menu = new MenuManager { Sound = new Speaker() };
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
            GarageScreen.Build(),
            VehicleSelectionScreen.Build(),
            ShowroomScreen.BuildVehiclePage(),
            ShowroomScreen.BuildWeaponPage(),
            ComparisonScreen.Build(),
            UpgradeScreen.Build(),
            BoosterScreen.Build(),
            StatisticsScreen.Build(),
            AchievementScreen.Build(),
            ShopScreen.Build(),
            MessagesScreen.Build(),
            ModerationScreen.Build(),
            ClanRatingScreen.Build(),
            EraScreen.Build(),
            Dialogs.CloseOnEscape(menu.HidePanels),
            BuildFrameRate(),
        }.WithKeyboardNavigation();
    }

    private static Node BuildFrameRate()
    {
        var label = Labels.CreateNumberLabel("", Theme.SmallFontSize, Theme.FaintText);
        label.IsEnabled = false;
        return new Node("Fps") { label, new FpsMeter(), new FpsView { Label = label } }.Pin(0.5f, 1, 0, -30);
    }
}
