using System.Text;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class ScriptsTests
{
    [Fact]
    public void Scripts_have_unique_names_and_a_reply_for_refused_requests()
    {
        var scripts = Scripts.All.ToArray();
        Assert.Distinct(scripts.Select(static script => script.FileName), StringComparer.OrdinalIgnoreCase);
        Assert.All(scripts, static script =>
        {
            Assert.Distinct(script.Fields.Select(static field => field.Name), StringComparer.OrdinalIgnoreCase);
            Assert.Equal(script.ProofField != null && script != Scripts.LogIn, script.Refusal != Refusal.None);
            Assert.True(script.Reply != ReplyKind.Word || script.KnownReplies.Length > 0, script.FileName);
        });
    }

    [Fact]
    public void Form_fields_are_decrypted_and_invalid_values_are_refused()
    {
        var cipher = new Cipher(Cipher.DeriveKey("secret"), new byte[16]);
        var coinField = Scripts.TankStatistic.Fields.Single(static field => field.Name == "coin");
        Assert.DoesNotContain("1200", coinField.Encode("1200", cipher));
        Assert.Equal("1200", Decode(coinField, coinField.Encode("1200", cipher)));
        Assert.All(["1200", coinField.Encode("12x", cipher), ""], encodedValue => Assert.Null(Decode(coinField, encodedValue)));
        Assert.Equal("True", DecodeField("isai", "True"));
        Assert.Null(DecodeField("isai", "1"));
        Assert.Equal("1.5", DecodeField("ld", "1.5"));
        Assert.Null(DecodeField("ld", "NaN"));

        string? DecodeField(string name, string encodedValue) =>
            Decode(Scripts.All.SelectMany(static script => script.Fields).First(field => field.Name == name), encodedValue);

        string? Decode(ScriptField field, string encodedValue) => field.Decode(Encoding.UTF8.GetBytes(encodedValue), cipher);
    }
}
