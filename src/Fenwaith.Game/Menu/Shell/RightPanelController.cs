namespace Fenwaith.Game;

/// <summary>The rating of the chosen vehicle, and what waits for the player, at the right of the menu.</summary>
public sealed class RightPanelController : FramePanel, IKnown
{
    public static RightPanelController? Instance => Known<RightPanelController>.One;

    public required Label VRValue { get; init; }

    protected override void Show()
    {
        var tankId = UserSettings.Instance.SelectedTankId;
        var upgrades = new TankUpgrades(tankId);
        VRValue.Text = TankVR.ToUiNumber(new TankVR(tankId).CurrentVR + Rating(upgrades.WeaponPrimaryID) + Rating(upgrades.WeaponSecondaryID));
    }

    private static float Rating(int weaponId) => weaponId > 0 ? new WeaponVR(weaponId).CurrentVR : 0;

    /// <summary>Explains the number.</summary>
    public static void OnClickRating() => WindowManager.ShowWindowSystemMessage()?.SetVRInfo();
}
