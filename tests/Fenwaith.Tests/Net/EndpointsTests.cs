using System.Text;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class EndpointsTests
{
    [Fact]
    public void Endpoints_have_unique_names_and_a_reply_for_refused_requests()
    {
        var endpoints = Endpoints.All.ToArray();
        Assert.Distinct(endpoints.Select(static endpoint => endpoint.FileName), StringComparer.OrdinalIgnoreCase);
        Assert.All(endpoints, static endpoint =>
        {
            Assert.Distinct(endpoint.Fields.Select(static field => field.Name), StringComparer.OrdinalIgnoreCase);
            Assert.Equal(endpoint.ProofField != null && endpoint != Endpoints.LogIn, endpoint.NeedsSender);
            Assert.True(endpoint.Reply != ReplyKind.Word || endpoint.KnownReplies.Length > 0, endpoint.FileName);
        });
    }

    [Fact]
    public void Form_fields_are_decrypted_and_invalid_values_are_refused()
    {
        var cipher = new Cipher(Cipher.DeriveKey("secret"), new byte[16]);
        var coinField = Endpoints.SaveVehicleRecord.Fields.Single(static field => field.Name == "coin");
        Assert.DoesNotContain("1200", coinField.Encode("1200", cipher));
        Assert.Equal("1200", Decode(coinField, coinField.Encode("1200", cipher)));
        Assert.All(["1200", coinField.Encode("12x", cipher), ""], encodedValue => Assert.Null(Decode(coinField, encodedValue)));
        Assert.Equal("True", DecodeField("isai", "True"));
        Assert.Null(DecodeField("isai", "1"));
        Assert.Equal("1.5", DecodeField("ld", "1.5"));
        Assert.Null(DecodeField("ld", "NaN"));

        string? DecodeField(string name, string encodedValue) =>
            Decode(Endpoints.All.SelectMany(static endpoint => endpoint.Fields).First(field => field.Name == name), encodedValue);

        string? Decode(EndpointField field, string encodedValue) => field.DecodeValidValue(Encoding.UTF8.GetBytes(encodedValue), cipher);
    }
}
