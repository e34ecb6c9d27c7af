namespace Fenwaith.Game;

/// <summary>
/// The devices whose changes the profile contains or has replaced. From these, servers find out whether their copy of the
/// profile is newer.
/// </summary>
public sealed class IncludedDevices(ProfileStore store)
{
    private const int MaxCount = 200; // each comparison with a server adds a name

    /// <summary>Longer names can only come from a malicious server. They could make the list too long to send to other servers.</summary>
    private const int MaxNameLength = 20;

    /// <summary>The devices' names, newest last, with spaces in between.</summary>
    public string Names
    {
        get
        {
            var names = store.ReadString(ProfileKeys.ChangingDevices, "").Split(' ');
            return string.Join(' ', names.Where(static name => name.Length <= MaxNameLength));
        }
    }

    /// <summary>Adds a name, and saves the profile before any changes are sent under that name.</summary>
    public void Add(string deviceName)
    {
        var names = Names.Split(' ', StringSplitOptions.RemoveEmptyEntries).Append(deviceName).TakeLast(MaxCount);
        store.WriteString(ProfileKeys.ChangingDevices, string.Join(' ', names));
        store.Save();
    }
}
