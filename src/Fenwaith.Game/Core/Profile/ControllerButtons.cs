namespace Fenwaith.Game;

public enum BlasterKeyEnum { NONE, A, B, C, D, E, F, X, Y, THUMB1, THUMB2, FIRE, BACKWARD, FORWARD }

/// <summary>What the player can do with the motion controller. The numbers are part of the profile's keys.</summary>
public enum ControllerAction
{
    Fire = 1, Play = 2, Menu = 3, MoveForward = 4, MoveBackward = 5, MoveLeft = 6, MoveRight = 7,
    Scope = 9, FireCannon = 10, FireRocket = 11, Shield = 12,
}

/// <summary>The motion controller's buttons, as the player has assigned them to actions. Stored in the profile.</summary>
public sealed class ControllerButtons(ProfileStore store)
{
    /// <summary>Whether the player has been asked to assign the buttons is stored like an action, under this number.</summary>
    private const int IsSetUpNumber = 8;

    /// <summary>The profile's key for each number. A battle reads the buttons in every frame, so the keys are created only once.</summary>
    private static readonly string[] _profileKeys =
        [.. Enumerable.Range(0, (int)ControllerAction.Shield + 1).Select(ControllerKeys.GetKey)];

    public bool AreSetUp
    {
        get => store.ReadBool(_profileKeys[IsSetUpNumber], defaultValue: false);
        set => store.WriteBool(_profileKeys[IsSetUpNumber], value);
    }

    public BlasterKeyEnum this[ControllerAction action]
    {
        get => (BlasterKeyEnum)store.ReadInt(_profileKeys[(int)action], (int)GetDefault(action));
        set => store.WriteInt(_profileKeys[(int)action], (int)value);
    }

    public static BlasterKeyEnum GetDefault(ControllerAction action) => action switch
    {
        ControllerAction.Fire => BlasterKeyEnum.FIRE,
        ControllerAction.Play => BlasterKeyEnum.THUMB1,
        ControllerAction.Menu => BlasterKeyEnum.THUMB2,
        ControllerAction.MoveForward => BlasterKeyEnum.FORWARD,
        ControllerAction.MoveBackward => BlasterKeyEnum.BACKWARD,
        ControllerAction.MoveLeft => BlasterKeyEnum.Y,
        ControllerAction.MoveRight => BlasterKeyEnum.F,
        ControllerAction.Scope => BlasterKeyEnum.X,
        ControllerAction.FireCannon => BlasterKeyEnum.D,
        ControllerAction.FireRocket => BlasterKeyEnum.B,
        ControllerAction.Shield => BlasterKeyEnum.E,
        _ => BlasterKeyEnum.NONE,
    };

    /// <summary>Whether the button of an action is held down. Always false while a window is open.</summary>
    public bool IsDown(ControllerAction action) => IsDown(this[action]);

    public static bool IsDown(BlasterKeyEnum button)
    {
        if (button is <= BlasterKeyEnum.NONE or > BlasterKeyEnum.FORWARD) return false;
        return ExternalServices.MotionController.IsDown((int)button) && !GameWindow.IsAnyOpen;
    }
}
