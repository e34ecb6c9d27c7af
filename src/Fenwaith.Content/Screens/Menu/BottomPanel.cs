namespace Fenwaith.Content;

/// <summary>The panel at the bottom of the main menu, with the selected vehicle, its upgrades and the Play button.</summary>
internal static class BottomPanel
{
    public static Node Build()
    {
        var (playButton, premiumBattles) = PlayButton.Build(BattleLauncher.StartNextBattle);
        var vehicleName = Labels.CreateLabel("", Theme.BigFontSize, weight: FontWeight.Bold, hasOutline: true);
        vehicleName.Spacing = 2.5f;
        var panel = new BottomPanelController
        {
            TankName = vehicleName,
            TankTier = VehicleViews.CreateTier(),
            Cards =
            [
                UpgradeCard.Create(UpgradeKind.Weapon, UiText.Cannon, IconSet.Shell),
                UpgradeCard.Create(UpgradeKind.Missiles, UiText.Missiles, IconSet.Rocket),
                UpgradeCard.Create(UpgradeKind.Shield, UiText.Armor, IconSet.Shield),
                UpgradeCard.Create(UpgradeKind.Engine, UiText.Engine, IconSet.Engine),
                UpgradeCard.Create(UpgradeKind.Range, UiText.Sensors, IconSet.Sensor),
            ],
            PremiumBattles = premiumBattles,
        };
        var vehicleButton = new Button { Clicked = BottomPanelController.OnClickVehicle };
        return new Node("BottomPanel").PinToEdge(isTop: false).Height(260).SlideFrom(SlideAnimations.BelowScreen, panel.Slide).With(panel)
            .WithChildren(
                new Node("Vehicle", size: new(620, 430)) { vehicleButton }.Pin(PinPoint.Bottom, insetY: 165),
                Layout.Row(panel.TankTier.Node, Layout.Text(vehicleName)).Gap(16).Pin(PinPoint.Bottom, insetY: 172).Named("Caption"),
                Layout.Row([.. panel.Cards.Select(static card => card.Node)]).Gap(10).PinToCorner(PinPoint.BottomLeft).Named("Upgrades"),
                playButton.PinToCorner(PinPoint.BottomRight));
    }
}
