using System.Text.Json;

namespace Fenwaith.Game;

/// <summary>
/// Converts objects to bytes and back. Only for tools, because the game stores and sends texts. The caller specifies the type to read,
/// because untrusted data must never choose it.
/// </summary>
public static class Serializer
{
    public static byte[]? ConvertObjectToByteArray(object? obj) =>
        obj == null ? null : JsonSerializer.SerializeToUtf8Bytes(obj, obj.GetType());

    public static T? ConvertByteArrayToObject<T>(byte[]? bytes) =>
        bytes == null ? default : JsonSerializer.Deserialize<T>(bytes);
}
