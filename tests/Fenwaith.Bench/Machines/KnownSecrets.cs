using System.Net;
using System.Text;
using System.Text.Json;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Collects the secrets that the devices and the server exchange, so that a proxy between them can decrypt the requests.</summary>
internal sealed class KnownSecrets
{
    private readonly List<Cipher> _ciphers = [];
    private readonly Dictionary<string, string> _passwords = [];
    private Dictionary<string, string> _profile = [];

    public string GetPassword(string nick) => _passwords.GetValueOrDefault(nick, "");

    public void SetPassword(string nick, string password) => _passwords[nick] = password;

    /// <summary>
    /// Decrypts the fields of a request. If it uploads a profile, only the changes since the previous upload are returned.
    /// </summary>
    public IReadOnlyDictionary<string, string> DecryptFields(Endpoint endpoint, string encodedForm)
    {
        var encodedFields = encodedForm.Split('&', StringSplitOptions.RemoveEmptyEntries)
            .Select(static field => field.Split('=', 2))
            .ToDictionary(static field => field[0], static field => WebUtility.UrlDecode(field[1]));
        var cipher = _ciphers.Find(CanDecrypt);
        var values = new OrderedDictionary<string, string>();
        foreach (var field in endpoint.Fields)
            if (encodedFields.TryGetValue(field.Name, out var text))
                values[field.Name] = field.DecodeValidValue(Encoding.UTF8.GetBytes(text), cipher) ?? "?";
        if (endpoint == Endpoints.UploadProfile && cipher != null) values["cs"] = UpdateProfileAndGetChanges(values["cs"]);
        return values;

        bool CanDecrypt(Cipher cipher) => endpoint is { ProofField: { } proofField, SenderFieldName: { } senderFieldName }
            && cipher.Decrypt(encodedFields[proofField.Name]) == endpoint.GetExpectedProof(encodedFields[senderFieldName]);
    }

    private string UpdateProfileAndGetChanges(string profileJson)
    {
        var values = JsonSerializer.Deserialize<Dictionary<string, string>>(profileJson)!;
        var changes = DescribeChanges(_profile, values);
        _profile = values;
        return changes;
    }

    /// <summary>Lists the fields that differ between two profiles, with their new values.</summary>
    public static string DescribeChanges(IReadOnlyDictionary<string, string> oldProfile, IReadOnlyDictionary<string, string> newProfile)
    {
        var changedKeys = newProfile.Keys.Union(oldProfile.Keys)
            .Where(key => key != ProfileKeys.ChangingDevices
                && newProfile.GetValueOrDefault(key, "") != oldProfile.GetValueOrDefault(key, ""))
            .Order(StringComparer.Ordinal);
        return string.Join(',', changedKeys.Select(key => $"{key}:{newProfile.GetValueOrDefault(key, "")}"));
    }

    public void ReadSecretsFromReply(Endpoint endpoint, IReadOnlyDictionary<string, string> values, string reply)
    {
        if (endpoint == Endpoints.LogIn && reply.Split(' ') is [Replies.Info, _, var secret, ..])
            _ciphers.Insert(0, DeviceSecret.Parse(secret)!.Cipher);
        else if (endpoint == Endpoints.ChangePassword && reply == Replies.Ok) _passwords[values["nick"]] = values["npsw"];
        else if (endpoint == Endpoints.ChangeNick && reply == Replies.Ok) _passwords[values["nnick"]] = GetPassword(values["nick"]);
    }
}
