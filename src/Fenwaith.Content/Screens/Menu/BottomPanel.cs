namespace Fenwaith.Content;

/// <summary>The panel at the bottom of the main menu, with the selected vehicle, its upgrades and the Play button.</summary>
internal static class BottomPanel
{
    public static Node Build()
    {
        var panel = new BottomPanelController
        {
            Slide = new(),
            TankName = Labels.CreateLabel("", Theme.BigFontSize, weight: FontWeight.Bold, hasOutline: true),
            TankTier = VehicleViews.CreateTier(),
            firePower = CreateUpgradeCard(TankUpgradeEnum.Weapon, UiText.Cannon, IconSet.Shell),
            protection = CreateUpgradeCard(TankUpgradeEnum.Missiles, UiText.Missiles, IconSet.Rocket),
            crew = CreateUpgradeCard(TankUpgradeEnum.Shield, UiText.Armor, IconSet.Shield),
            mobility = CreateUpgradeCard(TankUpgradeEnum.Engine, UiText.Engine, IconSet.Engine),
            viewRange = CreateUpgradeCard(TankUpgradeEnum.Range, UiText.Sensors, IconSet.Sensor),
            PremiumBattles = new()
            {
                CountLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.PrimaryTextColor.Fade(0.75f), alignment: Alignment.Start),
            },
        };
        panel.TankName.Spacing = 2.5f;
        var vehicle = new Button { Clicked = BottomPanelController.OnClickVehicle };
        return new Node("BottomPanel").PinToEdge(isTop: false).Height(260).SlideFrom(SlideAnimations.BelowScreen, panel.Slide).With(panel)
            .WithChildren(
                new Node("Vehicle", size: new(620, 430)) { vehicle }.Pin(0.5f, 0, 0, 165),
                Layout.Row(panel.TankTier.Node, Layout.Text(panel.TankName)).Gap(16).Pin(0.5f, 0, 0, 172).Named("Caption"),
                Layout.Row().Gap(10).PinToCorner(0, 0).Named("Upgrades").WithChildren(
                    panel.firePower.Node,
                    panel.protection.Node,
                    panel.crew.Node,
                    panel.mobility.Node,
                    panel.viewRange.Node),
                BuildPlayButton(panel));
    }

    private static UpgradeButtonsuUI CreateUpgradeCard(TankUpgradeEnum kind, Phrase name, VectorIcon icon)
    {
        var stars = RankBadges.CreateStars();
        var timerLabel = Labels.CreateNumberLabel("", Theme.TinyFontSize, Theme.PrimaryTextColor);
        var card = new UpgradeButtonsuUI
        {
            Stars = stars.BrightStars,
            EmptyStars = stars.EmptyStars,
            ProgressBar = new()
            {
                Radius = 5,
                Color = Theme.SuccessColor.Mix(Color.White, 0.22f),
                BottomColor = Theme.SuccessColor,
            },
            Timer = Badges.BuildBadge(timerLabel, Theme.PrimaryColor).Named("Timer"),
            TimerLabel = timerLabel,
            particleBurst = LightBurst.Create(),
        };
        var node = Layout.Column().Gap(14).Pad(17, 0).Align(Alignment.Centre).Size(208, 115).Named(name.Name).WithChildren(
            Layout.Row().Gap(14).WithChildren(
                Icons.BuildIcon(icon, 40),
                Layout.Column(Layout.Text(name, weight: FontWeight.SemiBold), stars.Node).Gap(5).CrossAlign(Alignment.Start)),
            TopPanel.BuildProgressBar(card.ProgressBar).Height(10),
            card.Timer,
            card.particleBurst.Node);
        return card.PlaceOn(node.MakeClickable(() => UpgradeuUI.Instance?.Open(kind)));
    }

    /// <summary>The Play button, which is the largest button of the menu.</summary>
    private static Node BuildPlayButton(BottomPanelController panel)
    {
        var button = new Button { Clicked = panel.OnClickPlayButton, Key = Key.Enter };
        var background = new RoundedPanel { Radius = 17, ShadowBlur = 25, ShadowOffset = 6 };
        var icon = new Icon { Shape = IconSet.Play };
        var label = Labels.CreateLabel(UiText.Play, Theme.BigFontSize, alignment: Alignment.Start, weight: FontWeight.Bold);
        var appearance = new ButtonAppearance { Button = button, Background = background, Label = label, Icon = icon, IsPrimary = true };
        var battlesLeftLabel = panel.PremiumBattles.CountLabel;
        var rules = new VisibilityRules();
        var withoutPlatoonHint = rules.ShowIf(static () => Social.Platoon.State.IsInPlatoon,
            Layout.Text(UiText.WithoutPlatoon, Theme.SmallFontSize, battlesLeftLabel.Color));
        return Layout.Row().Gap(24).Align(Alignment.Centre).Size(438, 115).PinToCorner(1, 0).With(button, appearance, rules).Named("Play")
            .WithChildren(
            Layout.CreateStretchedNode("Face", background),
            new Node("Sign") { icon }.Size(42, 42),
            Layout.Column(
                Layout.Row(Layout.Text(label), withoutPlatoonHint).Gap(12),
                Layout.Text(battlesLeftLabel).With(panel.PremiumBattles)).Gap(0).CrossAlign(Alignment.Start));
    }
}
