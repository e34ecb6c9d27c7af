namespace Fenwaith.Content;

/// <summary>Creates the buttons for guns, rockets, shield and scope, which send commands to the player's vehicle.</summary>
internal static class WeaponControls
{
    public static WeaponButtons Create(PlayerCommands commands)
    {
        var fireButton = HudButtons.BuildFireButton().WhenPressed(commands.FireGuns, commands.StopAllWeapons);
        var lightFireButton = HudButtons.BuildLightFireButton()
            .WhenPressed(() => commands.Fire(WeaponType.light), () => commands.StopFire(WeaponType.light));
        var rocketButton = HudButtons.BuildRocketButton()
            .WhenPressed(() => commands.Fire(WeaponType.rocket), () => commands.StopFire(WeaponType.rocket));
        var shieldButton = HudButtons.BuildShieldButton().WhenPressed(commands.RaiseShield);
        var shieldGauge = new ButtonIndicator { Indicator = new(shieldButton.GetRing()) };
        return new()
        {
            Fire = new FireButton
            {
                Commands = commands,
                Rockets = CreateRocketCounter(rocketButton),
                GunGauge = new(fireButton.GetRing()),
                RocketGauge = new(rocketButton.GetRing()),
                LightFireButton = lightFireButton,
                RocketFireButton = rocketButton,
            }.PlaceOn(fireButton),
            Shield = shieldButton.With(shieldGauge),
            ShieldGauge = shieldGauge,
            Scope = HudButtons.BuildScopeButton().With(new SniperButton(commands)),
        };
    }

    /// <summary>Adds the number of rockets to the corner of their button.</summary>
    private static RocketCounter CreateRocketCounter(Node rocketButton)
    {
        Color textColor = 0x141B28;
        var label = Labels.CreateLabel("", Theme.SmallFontSize, textColor, weight: FontWeight.SemiBold);
        rocketButton.Add(new Node("Count", size: new(30, 25))
        {
            new RoundedPanel { Color = Theme.TextColor, Radius = 12.5f },
            label,
        }.Pin(PinPoint.TopRight, insetX: -3));
        return new() { Label = label, Icon = rocketButton.GetIcon(), NormalColor = textColor, EmptyColor = 0xC92F24 };
    }
}
