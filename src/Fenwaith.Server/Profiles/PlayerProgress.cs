using System.Buffers;
using System.Text.Json;

namespace Fenwaith.Server;

/// <summary>How far a player has got. This decides which of two profiles of the same player is better.</summary>
public readonly record struct PlayerProgress(int Experience, int RankPoints, int OwnedItems, int UpgradeLevels, int Gold)
{
    private static readonly byte[] _nameKey = Encoding.UTF8.GetBytes(ProfileKeys.PlayerName);
    private static readonly byte[] _experienceKey = Encoding.UTF8.GetBytes(ProfileKeys.XP);
    private static readonly byte[] _rankPointsKey = Encoding.UTF8.GetBytes(ProfileKeys.RankPoints);
    private static readonly byte[] _goldKey = Encoding.UTF8.GetBytes(ProfileKeys.Gold);

    /// <summary>Whether this progress is better. Of the five values, the first one that differs counts.</summary>
    public bool IsBetterThan(PlayerProgress other) =>
        (Experience, RankPoints, OwnedItems, UpgradeLevels, Gold)
        .CompareTo((other.Experience, other.RankPoints, other.OwnedItems, other.UpgradeLevels, other.Gold)) > 0;

    /// <summary>Compares only progress that can't be spent. The result is positive if this profile has more.</summary>
    public int ComparePermanentProgress(PlayerProgress other) =>
        (Experience, OwnedItems, UpgradeLevels).CompareTo((other.Experience, other.OwnedItems, other.UpgradeLevels));

    /// <summary>Reads the progress from a profile's JSON. Creates no strings: this runs for every upload.</summary>
    /// <returns>The progress, or null if the JSON isn't an object that contains only strings, including the player's
    /// name.</returns>
    public static PlayerProgress? Parse(string profile)
    {
        var buffer = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetMaxByteCount(profile.Length));
        try
        {
            var reader = new Utf8JsonReader(buffer.AsSpan(0, Encoding.UTF8.GetBytes(profile, buffer)));
            return reader.Read() && reader.TokenType == JsonTokenType.StartObject ? ReadValues(ref reader) : null;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException) { return null; }
        finally { ArrayPool<byte>.Shared.Return(buffer); }
    }

    private static PlayerProgress? ReadValues(ref Utf8JsonReader reader)
    {
        int experience = 0, rankPoints = 0, ownedItems = 0, upgradeLevels = 0, gold = 0;
        var hasName = false;
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            EnsureValidText(reader);
            var key = reader.ValueSpan;
            reader.Read();
            if (reader.TokenType != JsonTokenType.String) return null;
            EnsureValidText(reader);
            var value = reader.ValueSpan;

            if (key.SequenceEqual(_nameKey)) hasName = value.Length > 0;
            else if (key.SequenceEqual(_experienceKey)) experience = ParseInteger(value);
            else if (key.SequenceEqual(_rankPointsKey)) rankPoints = ParseInteger(value);
            else if (key.SequenceEqual(_goldKey)) gold = ParseInteger(value);
            else if (IsOwnedItem(key)) ownedItems++;
            else if (IsUpgradeLevel(key)) upgradeLevels += ParseInteger(value);
        }
        var isAtEnd = !reader.Read();
        return hasName && isAtEnd ? new(experience, rankPoints, ownedItems, upgradeLevels, gold) : null;
    }

    /// <summary>Throws an exception for half a surrogate pair, which would make the profile unreadable later.</summary>
    private static void EnsureValidText(in Utf8JsonReader reader)
    {
        if (reader.ValueIsEscaped) _ = reader.GetString(); // text without escape sequences can't contain one
    }

    /// <summary>Whether a key means an owned item, such as "10101uiP" (vehicle) or "1010101wuiwP" (weapon).</summary>
    private static bool IsOwnedItem(ReadOnlySpan<byte> key) => key.EndsWith("uiP"u8) || key.EndsWith("wuiwP"u8);

    /// <summary>Whether a key means an upgrade level, such as "10101u0" (vehicle) or "1010101wu0" (weapon).</summary>
    private static bool IsUpgradeLevel(ReadOnlySpan<byte> key)
    {
        if (key.Length <= 2 || !char.IsAsciiDigit((char)key[0])) return false;
        var hasUpgradeNumber = key[^2] == 'u' && key[^1] is >= (byte)'0' and <= (byte)'4';
        var isOfVehicle = char.IsAsciiDigit((char)key[^3]);
        var isOfWeapon = key.EndsWith("wu0"u8);
        return hasUpgradeNumber && (isOfVehicle || isOfWeapon);
    }

    /// <summary>Returns the text as an integer, or 0 if it isn't a number.</summary>
    private static int ParseInteger(ReadOnlySpan<byte> text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
