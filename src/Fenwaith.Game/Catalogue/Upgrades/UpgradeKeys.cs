namespace Fenwaith.Game;

/// <summary>The keys in the profile under which the upgrades of one vehicle or weapon stand, made of its id and a number for each value.</summary>
internal readonly record struct UpgradeKeys(string Prefix, string ItemPart, string TimePart)
{
    private const string LastLevelPart = "luP_k";

    public string Level(int number) => Join("", number);
    public string Item(int number) => Join(ItemPart, number);
    public string LastLevel(int number) => Join(LastLevelPart, number);
    public string EndTime(int number) => Join(TimePart, number);

    private string Join(string part, int number) => string.Create(CultureInfo.InvariantCulture, $"{Prefix}{part}{number}");
}
