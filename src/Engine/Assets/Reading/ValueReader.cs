using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Reflection;

namespace Engine;

/// <summary>Turns what stands in a line into a value of the type that its member wants.</summary>
internal sealed class ValueReader(AssetLibrary library, ContentScope scope, SceneObject? self = null)
{
    public static bool YesOrNo(ContentLine line) => line.Only().Value switch
    {
        "yes" => true,
        "no" => false,
        _ => throw line.Fault($"write yes or no, not \"{line.Value}\""),
    };

    /// <summary>Sets the members that stand below a line. A wrong one is reported and keeps its value.</summary>
    public void Fill(object owner, ContentLine line)
    {
        library.Check?.Add(owner, line);
        Fill(owner, line.Members());
    }

    public void Fill(object owner, IEnumerable<ContentLine> members)
    {
        foreach (var member in members)
            SetMember(owner, member);
    }

    private void SetMember(object owner, ContentLine line)
    {
        try
        {
            var member = ContentType.Of(owner.GetType()).Find(line.Name)
                ?? throw line.Fault($"{owner.GetType().Name} has no member {line.Name}");
            var value = Read(member.Type, line, () => member.Get(owner));
            member.Set(owner, value);
            if (member.IsTextKey)
                library.Check?.AddTextKey(value as string, line);
        }
        catch (ContentException fault)
        {
            library.Report(fault);
        }
        catch (TargetInvocationException exception)
        {
            library.Report(line.Fault($"{owner.GetType().Name} does not take this: {exception.InnerException!.Message}"));
        }
    }

    /// <param name="present">The value so far: records and vectors keep the parts that the line does not name.</param>
    private object? Read(Type type, ContentLine line, Func<object?> present)
    {
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return line.Value == "none" ? null : Read(inner, line, present);
        if (type == typeof(BoundCall))
            return ReadCall(line.Only());
        if (type == typeof(ClipTrack) && line.Value.StartsWith('@'))
            return ReadTrack(line);
        var content = ContentType.Of(type);
        if (content.Kind is not (ContentKind.List or ContentKind.Record) && line.Value.Length > 0)
            line.Only();
        return content.Kind switch
        {
            ContentKind.Plain => ReadPlain(type, line, present),
            ContentKind.Reference => ReadReference(type, line),
            ContentKind.List => ReadList(type, content.Item!, line),
            ContentKind.Record => ReadRecord(type, line, present),
            ContentKind.Any => ReadAny(line),
            _ => throw line.Fault($"{type.Name} cannot be written in content"),
        };
    }

    private object? ReadPlain(Type type, ContentLine line, Func<object?> present)
    {
        var text = Words.Unquote(line.Value);
        if (type == typeof(string))
            return text;
        if (type == typeof(bool))
            return YesOrNo(line);
        if (TextForm.Of(type) is { } form)
            return form.Parse(text) ?? throw line.Fault($"\"{text}\" is no {form.Name}");
        return type == typeof(Quaternion) ? ReadTurn(line) : ReadRecord(type, line, present);
    }

    /// <summary>Degrees around the axis that points at the viewer, or around x, y and z.</summary>
    private object ReadTurn(ContentLine line)
    {
        var degrees = line.Value.Contains(' ')
            ? (Vector3)ReadRecord(typeof(Vector3), line, () => Vector3.Zero)!
            : new Vector3(0, 0, (float)ReadPlain(typeof(float), line, () => null)!);
        var radians = degrees * (MathF.PI / 180);
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    private object? ReadReference(Type type, ContentLine line)
    {
        if (line.Value == "none")
            return null;
        if (!line.Value.StartsWith('@'))
            return library.Resolve(scope.Bundle, type, Words.Unquote(line.Value), line);

        var colon = line.Value.IndexOf(':');
        var found = scope.Find(colon < 0 ? line.Value[1..] : line.Value[1..colon], self, line);
        if (colon < 0 && type.IsInstanceOfType(found))
            return found;
        var component = colon < 0 ? found.GetComponent(type) : ComponentNamed(found, line.Value[(colon + 1)..], line);
        return type.IsInstanceOfType(component) ? component : throw line.Fault($"{found.Name} has no {type.Name}");
    }

    private static Component ComponentNamed(SceneObject owner, string name, ContentLine line)
    {
        var type = ContentTypes.Find(line.With(name), typeof(Component));
        var component = owner.GetComponent(type);
        return component == null ? throw line.Fault($"{owner.Name} has no {name}") : component;
    }

    private IList ReadList(Type type, Type item, ContentLine line)
    {
        var items = line.Items().Select(value => Read(item, value, () => null)).ToList();
        var list = type.IsArray ? Array.CreateInstance(item, items.Count) : (IList)ContentType.Of(type).Create();
        for (var i = 0; i < items.Count; i++)
        {
            if (type.IsArray)
                list[i] = items[i];
            else
                list.Add(items[i]);
        }

        return list;
    }

    private object? ReadRecord(Type type, ContentLine line, Func<object?> present)
    {
        if (line.Value == "none" && !type.IsValueType)
            return null;
        if (type.IsAbstract)
        {
            type = ContentTypes.Find(line.With(line.Value), type);
            line = line.With(Words.SplitFirst(line.Value).Others);
        }

        var content = ContentType.Of(type);
        var record = present() is { } value && value.GetType() == type ? value : content.Create();
        if (content.IsWrittenInOrder && line.Value.Length > 0 && !line.Value.StartsWith('{'))
            ReadParts(record, line.Only());
        else if (content.Members is [{ } only] && ContentType.Of(only.Type).Item != null && (line.Value.StartsWith('[') || line.Below is [{ Name: "-" }, ..]))
            only.Set(record, Read(only.Type, line, () => null));
        else
            Fill(record, line);
        return record;
    }

    /// <summary>Reads the members of a small value one after the other. A single number stands for all of them.</summary>
    private void ReadParts(object record, ContentLine line)
    {
        var words = new Queue<string>(Words.Split(line.Value));
        ReadParts(record, words, line);
        if (words.Count > 0)
            throw line.Fault($"{record.GetType().Name} has no place for \"{words.Peek()}\"");
    }

    private void ReadParts(object record, Queue<string> words, ContentLine line)
    {
        var members = ContentType.Of(record.GetType()).Members;
        var number = members.Count > 0 && members[0].Type == typeof(int) ? typeof(int) : typeof(float);
        var isAllNumbers = members.All(member => member.Type == number);
        var read = 0;
        for (; read < members.Count && words.Count > 0; read++)
        {
            var member = members[read];
            var part = ContentType.Of(member.Type);
            if (member.Type == typeof(Vector4) && words.Peek().StartsWith('#') && Color.TryParse(words.Peek(), out var color))
            {
                words.Dequeue();
                member.Set(record, new Vector4(color.R, color.G, color.B, color.A));
                continue;
            }

            if (part.IsWrittenInOrder && TextForm.Of(member.Type) == null)
            {
                var inner = part.Create();
                ReadParts(inner, words, line);
                member.Set(record, inner);
                continue;
            }

            // Behind the numbers of a vector, the next part of the value around it may follow.
            if (isAllNumbers && read > 0 && TextForm.Of(number)!.Parse(words.Peek()) == null)
                break;
            member.Set(record, Read(member.Type, line.With(words.Dequeue()), () => null));
        }

        if (isAllNumbers && read == 1)
        {
            foreach (var member in members)
                member.Set(record, members[0].Get(record));
        }
    }

    /// <summary>For members that take anything: a number, yes or no, an object of the file, or a text.</summary>
    private object? ReadAny(ContentLine line)
    {
        if (line.Value.StartsWith('@'))
            return ReadReference(typeof(EngineObject), line);
        return line.Value switch
        {
            "" or "none" => null,
            "yes" => true,
            "no" => false,
            _ => TextForm.Of(typeof(float))!.Parse(line.Value) ?? Words.Unquote(line.Value),
        };
    }

    private BoundCall ReadCall(ContentLine line)
    {
        var (call, value) = Words.SplitFirst(line.Value);
        var dot = call.LastIndexOf('.');
        if (!call.StartsWith('@') || dot < 0)
            throw line.Fault("write a call as @Object:Component.Operation");
        var target = (EngineObject)ReadReference(typeof(EngineObject), line.With(call[..dot]))!;
        var operation = call[(dot + 1)..];
        var method = OperationCall.Find(target.GetType(), operation, value.Length > 0)
            ?? throw line.Fault($"{target.GetType().Name} has no operation {operation}");
        if (value.Length == 0)
            return new BoundCall(target, operation);
        return method.GetParameters() is [{ ParameterType: var type }]
            ? new BoundCall(target, operation, Read(type, line.With(value), () => null))
            : throw line.Fault($"{operation} takes no value");
    }

    /// <summary>The names are looked up when the clip is tied to an object, and may lead anywhere below it.</summary>
    private ClipTrack ReadTrack(ContentLine line)
    {
        var (place, keys) = Words.SplitFirst(line.Value[1..]);
        var colon = place.IndexOf(':');
        var dot = colon < 0 ? place.LastIndexOf('.') : place.IndexOf('.', colon);
        if (dot < 0)
            throw line.Fault("write a track as @Object:Component.member and its keys");
        var track = new ClipTrack
        {
            Target = place[..(colon < 0 ? dot : colon)].TrimEnd('.'),
            Component = colon < 0 ? "" : place[(colon + 1)..dot],
            Member = place[(dot + 1)..],
        };
        track.Keys.AddRange((List<ClipKey>)ReadList(typeof(List<ClipKey>), typeof(ClipKey), line.With(keys)));
        return track;
    }
}
