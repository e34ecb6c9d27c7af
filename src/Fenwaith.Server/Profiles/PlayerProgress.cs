using System.Buffers;
using System.Text;
using System.Text.Json;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>The progress of a profile. Two profiles of one player are compared value by value, and the first difference decides.</summary>
public readonly record struct PlayerProgress(int Experience, int RankPoints, int Things, int Upgrades, int Gold)
{
    /// <summary>
    /// Reads the progress from a profile's JSON. It doesn't create strings, because this runs for every profile that any player saves.
    /// </summary>
    /// <returns>The progress; null if the text isn't a flat JSON object of texts with the player's name.</returns>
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
            if (reader.ValueIsEscaped) _ = reader.GetString(); // throws for half a surrogate pair, which would make the whole profile unreadable later
            var key = reader.ValueSpan;
            reader.Read();
            if (reader.TokenType != JsonTokenType.String) return null;
            if (reader.ValueIsEscaped) _ = reader.GetString();
            if (key.SequenceEqual(_name)) hasName = reader.ValueSpan.Length > 0;
            else if (key.SequenceEqual(_experience)) standing = standing with { Experience = ParseInteger(reader.ValueSpan) };
            else if (key.SequenceEqual(_rankPoints)) standing = standing with { RankPoints = ParseInteger(reader.ValueSpan) };
            else if (key.SequenceEqual(_gold)) standing = standing with { Gold = ParseInteger(reader.ValueSpan) };
            else if (key.EndsWith("uiP"u8) || key.EndsWith("wuiwP"u8)) standing = standing with { Things = standing.Things + 1 };
            else if (IsUpgradeLevel(key)) standing = standing with { Upgrades = standing.Upgrades + ParseInteger(reader.ValueSpan) };
        }
        return hasName && !reader.Read() ? standing : null;
    }

    private static readonly byte[] _name = Encoding.UTF8.GetBytes(ProfileKeys.PlayerName);
    private static readonly byte[] _experience = Encoding.UTF8.GetBytes(ProfileKeys.XP);
    private static readonly byte[] _rankPoints = Encoding.UTF8.GetBytes(ProfileKeys.Vasks);
    private static readonly byte[] _gold = Encoding.UTF8.GetBytes(ProfileKeys.Golds);

    /// <summary>Whether the key is an upgrade level: "10101u0" to "10101u4" of a vehicle, or "1010101wu0" of a weapon.</summary>
    private static bool IsUpgradeLevel(ReadOnlySpan<byte> key)
    {
        if (key.Length <= 2 || !char.IsAsciiDigit((char)key[0])) return false;
        if (key[^2] != 'u' || key[^1] is < (byte)'0' or > (byte)'4') return false;
        return char.IsAsciiDigit((char)key[^3]) || key.EndsWith("wu0"u8);
    }

    /// <summary>Reads an integer; 0 if the text isn't a number.</summary>
    private static int ParseInteger(ReadOnlySpan<byte> text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public bool IsBetterThan(PlayerProgress other) => (Experience, RankPoints, Things, Upgrades, Gold)
        .CompareTo((other.Experience, other.RankPoints, other.Things, other.Upgrades, other.Gold)) > 0;

    /// <summary>Compares only progress that can't be spent. Returns more than 0 if this profile has more of it.</summary>
    public int CompareGrowth(PlayerProgress other) => (Experience, Things, Upgrades).CompareTo((other.Experience, other.Things, other.Upgrades));
}
