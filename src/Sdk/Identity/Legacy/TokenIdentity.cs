using System;
using System.Collections.Generic;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Vandrel.KZ.Core.Model.Responses.Markwell;

/// <summary>What the tokens of earlier versions say, which players still have in their files.</summary>
/// <param name="Exp">Seconds since 1970.</param>
public sealed record TokenIdentity(int Exp, ShortIdentity? Identity, GeoData? GeoData);

public sealed record ShortIdentity([property: JsonProperty("id")] Guid Id, [property: JsonProperty("data")] ShortIdentityData? Data);

public sealed record ShortIdentityData([property: JsonProperty("secondaryIds")] Dictionary<string, SecondaryIdData>? SecondaryIds);

public sealed record SecondaryIdData([property: JsonProperty("meta")] JObject? Meta);

public sealed record GeoData(string? Ip, CityData? City, CountryData? Country);

public sealed record CityData(string? Name, LocationData? Location, string? PostalCode);

public sealed record LocationData(double Latitude, double Longitude);

public sealed record CountryData(string? Code, string? Name);
