namespace Fenwaith.Game;

/// <summary>Controls, camera, display, sound and language.</summary>
public sealed partial class UserSettings
{
    public const int JoystickXDefault = -674, JoystickYDefault = -364;
    public const int FireXDefault = 570, FireYDefault = -300, FireX02Default = 435, FireY02Default = -175, FireX03Default = 680, FireY03Default = -50;
    public const int ShieldXDefault = 490, ShieldYDefault = -85;

    public const BlasterKeyEnum
        blasterPlayButtonDefault = BlasterKeyEnum.THUMB1, blasterMenuButtonDefault = BlasterKeyEnum.THUMB2, blasterFireButtonDefault = BlasterKeyEnum.FIRE,
        blasterFirePrimaryButtonDefault = BlasterKeyEnum.D, blasterFireRocketButtonDefault = BlasterKeyEnum.B, blasterSniperButtonDefault = BlasterKeyEnum.X,
        blasterShieldButtonDefault = BlasterKeyEnum.E, blasterMoveForwardButtonDefault = BlasterKeyEnum.FORWARD, blasterMoveBackwardButtonDefault = BlasterKeyEnum.BACKWARD,
        blasterMoveLeftButtonDefault = BlasterKeyEnum.Y, blasterMoveRightButtonDefault = BlasterKeyEnum.F;
    public const bool isBlasterSetDefault = false;

    private const int AllHelpPointers = 0xFFFFF;

    /// <summary>A keyboard knows only full speed, so desktops begin with the digital kind.</summary>
    private static JoyTypeEnum UsualJoyType => SystemUtils.IsMobilePlatform ? JoyTypeEnum.Analog : JoyTypeEnum.Digital;

    /// <summary>Aim help takes the camera from the mouse, so desktops begin without it.</summary>
    private static int UsualAimHelp => SystemUtils.IsMobilePlatform ? 2 : 0;

    // Where the touch controls stand on the battle screen, in the layout's units
    public int JoystickX { get => Whole("joystickx", JoystickXDefault); set => Set("joystickx", value); }
    public int JoystickY { get => Whole("joysticky", JoystickYDefault); set => Set("joysticky", value); }
    public int FireX { get => Whole("firex", FireXDefault); set => Set("firex", value); }
    public int FireY { get => Whole("firey", FireYDefault); set => Set("firey", value); }
    public int FireX02 { get => Whole("firex02", FireX02Default); set => Set("firex02", value); }
    public int FireY02 { get => Whole("firey02", FireY02Default); set => Set("firey02", value); }
    public int FireX03 { get => Whole("firex03", FireX03Default); set => Set("firex03", value); }
    public int FireY03 { get => Whole("firey03", FireY03Default); set => Set("firey03", value); }
    public int ShieldX { get => Whole("shieldx03", ShieldXDefault); set => Set("shieldx03", value); }
    public int ShieldY { get => Whole("shieldy03", ShieldYDefault); set => Set("shieldy03", value); }

    public JoyTypeEnum JoyType { get => (JoyTypeEnum)Whole("joty", (int)UsualJoyType); set => Set("joty", (int)value); }

    /// <summary>Always the button: older profiles may hold the other kind, which is gone.</summary>
    public FireTypeEnum FireType { get => FireTypeEnum.Button; set => Set("fity", (int)value); }
    public float CameraRotationSpeed { get => Real("crs", 15); set => Set("crs", value); }
    public float CameraDistance { get => Real("cads", 9); set => Set("cads", value); }
    public bool CameraSwitchAxisY { get => Is("csay"); set => Set("csay", value); }
    public bool IsAutomaticGunSight { get => Is("autoaim"); set => Set("autoaim", value); }
    public int AutomaticGunSight { get => Whole("autoaimwithsemi", UsualAimHelp); set => Set("autoaimwithsemi", value); }
    public bool IsGameGraphicsLowQuality { get => Is("gql", SystemUtils.IsMobilePlatform); set => Set("gql", value); }
    public bool IsMusic { get => Is("musi", absent: true); set => Set("musi", value); }
    public bool IsLobbySound { get => Is("lsnd", absent: true); set => Set("lsnd", value); }
    public bool IsVoiceMesagesEnabled { get => Is("vmeb", absent: true); set => Set("vmeb", value); }
    public string Language { get => Text("lang", StaticIdentifiers.EN_TRANS); set => Set("lang", value); }
    public bool IsSelectVoiceLanguage { get => Is("svlg"); set => Set("svlg", value); }
    public string Translation { get => Text("transation_lang", StaticIdentifiers.EN_TRANS); set => Set("transation_lang", value); }

    /// <summary>Bit n stands for help pointer n, which is still to be shown.</summary>
    public int HelpHand { get => Whole("heha", AllHelpPointers); set => Set("heha", value); }
    public string TapPointersInScene => Text("tapPointerKey", "17;3");

    // Keys of the motion controller
    public BlasterKeyEnum FireButton { get => Blaster(1, blasterFireButtonDefault); set => SetBlaster(1, value); }
    public BlasterKeyEnum PlayButton { get => Blaster(2, blasterPlayButtonDefault); set => SetBlaster(2, value); }
    public BlasterKeyEnum MenuButton { get => Blaster(3, blasterMenuButtonDefault); set => SetBlaster(3, value); }
    public BlasterKeyEnum MoveForwardButton { get => Blaster(4, blasterMoveForwardButtonDefault); set => SetBlaster(4, value); }
    public BlasterKeyEnum MoveBackwardButton { get => Blaster(5, blasterMoveBackwardButtonDefault); set => SetBlaster(5, value); }
    public BlasterKeyEnum MoveLeftButton { get => Blaster(6, blasterMoveLeftButtonDefault); set => SetBlaster(6, value); }
    public BlasterKeyEnum MoveRightButton { get => Blaster(7, blasterMoveRightButtonDefault); set => SetBlaster(7, value); }
    public bool IsBlasterSet { get => Is(_blasterKeys[8], isBlasterSetDefault); set => Set(_blasterKeys[8], value); }
    public BlasterKeyEnum SniperButton { get => Blaster(9, blasterSniperButtonDefault); set => SetBlaster(9, value); }
    public BlasterKeyEnum FirePrimaryButton { get => Blaster(10, blasterFirePrimaryButtonDefault); set => SetBlaster(10, value); }
    public BlasterKeyEnum FireRocketButton { get => Blaster(11, blasterFireRocketButtonDefault); set => SetBlaster(11, value); }
    public BlasterKeyEnum ShieldButton { get => Blaster(12, blasterShieldButtonDefault); set => SetBlaster(12, value); }

    // Read in every frame of a battle, so the keys are not joined anew each time.
    private static readonly string[] _blasterKeys = [.. Enumerable.Range(0, 13).Select(static number => $"blaster{number}")];

    private BlasterKeyEnum Blaster(int number, BlasterKeyEnum absent) => (BlasterKeyEnum)Whole(_blasterKeys[number], (int)absent);
    private void SetBlaster(int number, BlasterKeyEnum value) => Set(_blasterKeys[number], (int)value);

    /// <summary>Whether that key of the motion controller is held down.</summary>
    public bool GetBlasterKey(BlasterKeyEnum key) =>
        key is > BlasterKeyEnum.NONE and <= BlasterKeyEnum.FORWARD && Outside.MotionController.IsDown((int)key);
}
