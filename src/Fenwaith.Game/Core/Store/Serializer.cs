using System.Text.Json;

namespace Fenwaith.Game;

/// <summary>
/// Turns objects into bytes and back, for tools: the game stores and sends texts. Whoever reads names the type: bytes from outside must
/// never choose it.
/// </summary>
public static class Serializer
{
    public static byte[]? ConvertObjectToByteArray(object? obj) =>
        obj == null ? null : JsonSerializer.SerializeToUtf8Bytes(obj, obj.GetType());

    public static T? ConvertByteArrayToObject<T>(byte[]? bytes) =>
        bytes == null ? default : JsonSerializer.Deserialize<T>(bytes);
}
