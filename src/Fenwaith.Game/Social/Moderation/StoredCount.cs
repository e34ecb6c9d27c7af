namespace Fenwaith.Game;

/// <summary>A number that is stored in the settings of this computer.</summary>
internal sealed class StoredCount(string key)
{
    public int Value
    {
        get => ConvertUtils.StringToInt(Preferences.GetText(key));
        set => Preferences.Set(key, value.ToString(CultureInfo.InvariantCulture));
    }
}
