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

    public string PasswordOf(string nick) => _passwords.GetValueOrDefault(nick, "");

    public void Tell(string nick, string password) => _passwords[nick] = password;

    /// <summary>
    /// Decrypts the fields of a request. If it uploads a profile, only the changes since the previous upload are returned.
    /// </summary>
    public IReadOnlyDictionary<string, string> Read(Script script, string form)
    {
        var sent = form.Split('&', StringSplitOptions.RemoveEmptyEntries)
            .Select(static field => field.Split('=', 2))
            .ToDictionary(static field => field[0], static field => WebUtility.UrlDecode(field[1]));
        var cipher = _ciphers.Find(IsItsOwn);
        var values = new OrderedDictionary<string, string>();
        foreach (var field in script.Fields)
            if (sent.TryGetValue(field.Name, out var text))
                values[field.Name] = field.Decode(Encoding.UTF8.GetBytes(text), cipher) ?? "?";
        if (script == Scripts.UploadUserData && cipher != null) values["cs"] = News(values["cs"]);
        return values;

        bool IsItsOwn(Cipher cipher) => script is { Proof: { } proof, Sender: { } sender }
            && cipher.Decrypt(sent[proof.Name]) == script.GetExpectedProof(sent[sender]);
    }

    private string News(string profile)
    {
        var values = JsonSerializer.Deserialize<Dictionary<string, string>>(profile)!;
        var news = Changes(_profile, values);
        _profile = values;
        return news;
    }

    /// <summary>Lists the fields that differ between two profiles, with their new values.</summary>
    public static string Changes(IReadOnlyDictionary<string, string> before, IReadOnlyDictionary<string, string> now)
    {
        var changed = now.Keys.Union(before.Keys)
            .Where(key => key != ProfileKeys.ChangesOf
                && now.GetValueOrDefault(key, "") != before.GetValueOrDefault(key, ""))
            .Order(StringComparer.Ordinal);
        return string.Join(',', changed.Select(key => $"{key}:{now.GetValueOrDefault(key, "")}"));
    }

    public void UpdateFrom(Script script, IReadOnlyDictionary<string, string> values, string reply)
    {
        if (script == Scripts.LogIn && reply.Split(' ') is [Answers.Info, _, var secret, ..])
            _ciphers.Insert(0, DeviceSecret.Read(secret)!.Cipher);
        else if (script == Scripts.ChangePassword && reply == Answers.Ok) _passwords[values["nick"]] = values["npsw"];
        else if (script == Scripts.ChangeNick && reply == Answers.Ok) _passwords[values["nnick"]] = PasswordOf(values["nick"]);
    }
}
