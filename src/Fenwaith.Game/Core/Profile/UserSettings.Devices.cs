using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>The devices on which the player has changed their profile.</summary>
public sealed partial class UserSettings
{
    /// <summary>
    /// Maximum number of device names in the profile. Each comparison with the server's copy adds one. The limit is high, so that the last
    /// device that changed the server's copy stays in the list.
    /// </summary>
    private const int MaxDeviceNames = 200;

    /// <summary>
    /// Maximum length of a device name. The game's own device names are shorter. Longer names from a malicious server could make the list
    /// too long to send to other servers.
    /// </summary>
    private const int MaxDeviceNameLength = 20;

    /// <summary>
    /// Names of all devices whose changes this profile contains or has replaced, newest last. Servers use the list to find out whether
    /// their copy is newer. Restoring a backup keeps the existing names, because other servers may only know those.
    /// </summary>
    public string IncludedDeviceNames =>
        string.Join(' ', GetString(Keys.ChangingDevices).Split(' ').Where(static name => name.Length <= MaxDeviceNameLength));

    /// <summary>Adds a device name, and saves the profile before any changes are sent under that name.</summary>
    public void AddIncludedDeviceName(string deviceName)
    {
        var deviceNames = IncludedDeviceNames.Split(' ', StringSplitOptions.RemoveEmptyEntries).Append(deviceName).TakeLast(MaxDeviceNames);
        Set(Keys.ChangingDevices, string.Join(' ', deviceNames));
        daoManager.SavePreferencNow();
    }
}
