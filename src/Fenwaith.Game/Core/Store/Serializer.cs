using System.Text.Json;

namespace Fenwaith.Game;

/// <summary>
/// Converts objects to JSON bytes and back. Only tools need this, because the game itself stores and sends text. The caller specifies the
/// type to read: untrusted data must never choose it.
/// </summary>
public static class Serializer
{
    public static byte[]? ConvertObjectToByteArray(object? value) =>
        value == null ? null : JsonSerializer.SerializeToUtf8Bytes(value, value.GetType());

    public static T? ConvertByteArrayToObject<T>(byte[]? bytes) =>
        bytes == null ? default : JsonSerializer.Deserialize<T>(bytes);
}
