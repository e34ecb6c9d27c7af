namespace Fenwaith.Game;

/// <summary>Who drives a vehicle, as seen from this machine.</summary>
public enum VehicleControl
{
    /// <summary>Another machine simulates the vehicle.</summary>
    Remote,

    /// <summary>The player at this machine.</summary>
    Player,

    /// <summary>A bot that this machine simulates.</summary>
    Bot,
}

/// <summary>The player or bot to whom a vehicle belongs.</summary>
public sealed class VehicleOwner
{
    public int PlayerId { get; set; }
    public string NickName { get; set; } = "";
    public bool IsPlatinum { get; set; }
    public bool IsTeamA { get; set; }
    public VehicleControl Control { get; set; }

    /// <summary>Whether the player at this machine drives the vehicle.</summary>
    public bool IsMine => Control == VehicleControl.Player;

    /// <summary>Whether this machine simulates the vehicle: its driving, its shots and the damage it takes.</summary>
    public bool IsLocal => Control != VehicleControl.Remote;

    /// <summary>Whether the owner is a bot, no matter which machine simulates it.</summary>
    public bool IsBot { get => field || Control == VehicleControl.Bot; set; }

    /// <summary>Starts or ends one kind of control. Nothing changes if a vehicle loses a kind of control that it doesn't have.</summary>
    public void SetControl(VehicleControl control, bool isOn)
    {
        if (isOn) Control = control;
        else if (Control == control) Control = VehicleControl.Remote;
    }
}
