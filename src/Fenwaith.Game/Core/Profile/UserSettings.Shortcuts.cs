using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

// Short names for the selected vehicle, the positions of the touch controls, and some keys
public sealed partial class UserSettings
{
    public const string CanUseChat = Keys.CanUseChatKey, SpamCount = Keys.SpamCount, ActualVulgarWordsCount = Keys.ActualVulgarWordsCount;

    public const int JoystickXDefault = -650, JoystickYDefault = -300;
    public const int FireXDefault = 570, FireYDefault = -300;
    public const int FireX02Default = 435, FireY02Default = -175;
    public const int FireX03Default = 680, FireY03Default = -50;
    public const int ShieldXDefault = 393, ShieldYDefault = -345;

    public int JoystickX { get => ControlSetting.Joystick.Get(this).X; set => Set(Keys.JoystickX, value); }
    public int JoystickY { get => ControlSetting.Joystick.Get(this).Y; set => Set(Keys.JoystickY, value); }
    public int FireX { get => ControlSetting.Fire.Get(this).X; set => Set(Keys.FireX, value); }
    public int FireY { get => ControlSetting.Fire.Get(this).Y; set => Set(Keys.FireY, value); }
    public int FireX02 { get => ControlSetting.LightFire.Get(this).X; set => Set(Keys.FireX02, value); }
    public int FireY02 { get => ControlSetting.LightFire.Get(this).Y; set => Set(Keys.FireY02, value); }
    public int FireX03 { get => ControlSetting.Rocket.Get(this).X; set => Set(Keys.FireX03, value); }
    public int FireY03 { get => ControlSetting.Rocket.Get(this).Y; set => Set(Keys.FireY03, value); }
    public int ShieldX { get => ControlSetting.Shield.Get(this).X; set => Set(Keys.ShieldX, value); }
    public int ShieldY { get => ControlSetting.Shield.Get(this).Y; set => Set(Keys.ShieldY, value); }

    public EnumEra Era { get => Selection.Era; set => Selection.Era = value; }
    public int SelectedTankInNewEraId { get => Selection.ModernVehicleId; set => Selection.ModernVehicleId = value; }

    /// <summary>ID of the vehicle for the next battle. On a bot host, the operator chooses it.</summary>
    public int SelectedTankId
    {
        get => BotHostSettings.Current is { IsActive: true } botHost ? botHost.SelectedTankId : Selection.VehicleId;
        set => Selection.Select(value);
    }

    public int SelectedWeaponId
    {
        get
        {
            if (BotHostSettings.Current.IsActive) return MenuAiManager.SelectedWeaponId;
            return GetInt(Keys.SelectedWeaponId) is var id and not 0 ? id : WeaponManager.AlwaysUnlockedWeaponId;
        }
        set => Set(Keys.SelectedWeaponId, value);
    }
}
