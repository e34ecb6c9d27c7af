using System.Buffers;
using System.Text;
using System.Text.Json;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// A player's progress, which decides which of two profiles is better. The values are compared in this order, and the first difference
/// counts.
/// </summary>
public readonly record struct PlayerProgress(int Experience, int RankPoints, int Things, int Upgrades, int Gold)
{
    /// <summary>
    /// Reads the progress from a profile's JSON. Doesn't create any strings, because this runs for every profile that a game uploads.
    /// </summary>
    /// <returns>The progress, or null if the JSON isn't an object that contains only texts, including the player's name.</returns>
    public static PlayerProgress? Parse(string profile)
    {
        var text = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetMaxByteCount(profile.Length));
        try
        {
            var reader = new Utf8JsonReader(text.AsSpan(0, Encoding.UTF8.GetBytes(profile, text)));
            return reader.Read() && reader.TokenType == JsonTokenType.StartObject ? ReadValues(ref reader) : null;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException) { return null; }
        finally { ArrayPool<byte>.Shared.Return(text); }
    }

    private static PlayerProgress? ReadValues(ref Utf8JsonReader reader)
    {
        var standing = default(PlayerProgress);
        var hasName = false;
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            // GetString throws an exception for half a surrogate pair, which would make the whole profile unreadable later.
            if (reader.ValueIsEscaped) _ = reader.GetString();
            var key = reader.ValueSpan;
            reader.Read();
            if (reader.TokenType != JsonTokenType.String) return null;
            if (reader.ValueIsEscaped) _ = reader.GetString();
            if (key.SequenceEqual(_name)) hasName = reader.ValueSpan.Length > 0;
            else if (key.SequenceEqual(_experience)) standing = standing with { Experience = ParseInteger(reader.ValueSpan) };
            else if (key.SequenceEqual(_rankPoints)) standing = standing with { RankPoints = ParseInteger(reader.ValueSpan) };
            else if (key.SequenceEqual(_gold)) standing = standing with { Gold = ParseInteger(reader.ValueSpan) };
            else if (key.EndsWith("uiP"u8) || key.EndsWith("wuiwP"u8)) standing = standing with { Things = standing.Things + 1 };
            else if (IsUpgradeLevel(key))
                standing = standing with { Upgrades = standing.Upgrades + ParseInteger(reader.ValueSpan) };
        }
        return hasName && !reader.Read() ? standing : null;
    }

    private static readonly byte[] _name = Encoding.UTF8.GetBytes(ProfileKeys.PlayerName);
    private static readonly byte[] _experience = Encoding.UTF8.GetBytes(ProfileKeys.XP);
    private static readonly byte[] _rankPoints = Encoding.UTF8.GetBytes(ProfileKeys.Vasks);
    private static readonly byte[] _gold = Encoding.UTF8.GetBytes(ProfileKeys.Golds);

    /// <summary>Whether a key is for an upgrade level: "10101u0" to "10101u4" of a vehicle, or "1010101wu0" of a weapon.</summary>
    private static bool IsUpgradeLevel(ReadOnlySpan<byte> key)
    {
        if (key.Length <= 2 || !char.IsAsciiDigit((char)key[0])) return false;
        if (key[^2] != 'u' || key[^1] is < (byte)'0' or > (byte)'4') return false;
        return char.IsAsciiDigit((char)key[^3]) || key.EndsWith("wu0"u8);
    }

    /// <summary>Returns the text as an integer, or 0 if it isn't a number.</summary>
    private static int ParseInteger(ReadOnlySpan<byte> text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public bool IsBetterThan(PlayerProgress other) => (Experience, RankPoints, Things, Upgrades, Gold)
        .CompareTo((other.Experience, other.RankPoints, other.Things, other.Upgrades, other.Gold)) > 0;

    /// <summary>Compares only progress that can't be spent. Returns a positive number if this profile has more of it.</summary>
    public int CompareGrowth(PlayerProgress other) =>
        (Experience, Things, Upgrades).CompareTo((other.Experience, other.Things, other.Upgrades));
}
