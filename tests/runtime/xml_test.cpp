// XML as a tree, from text and to text.
#include <gtest/gtest.h>

#include "runtime/XmlPrinter.h"

namespace {

// Gives the whole document written out again, or the error's message, so that a table can list
// good and bad input side by side.
String parsed(const String& text) {
  try {
    return Xml::parse(text)->toString();
  } catch (const Thrown& error) {
    return error.value.toString();
  }
}

// Uses the iterator up, joining the names with a space after each. Attribute iterators yield plain
// texts, which fail the conversion to a node and are taken as they are. Nodes must be elements,
// since reading nodeName throws for other kinds.
std::string names(const Ref<Iterator>& walk) {
  std::string all;
  while (walk->hasNext()) {
    Value item = walk->next();
    Ref<Xml> node = item.to<Ref<Xml>>();
    all += (node ? String(node->nodeName) : item.toString()).str() + ' ';
  }
  return all;
}

TEST(Xml, ReadsWhatPeopleWrite) {
  // Reading is lenient with text: a bare & or an unknown entity stays literal and is escaped on
  // the way out. Structure is strict. The output is normalised, with double quotes around
  // attributes and &#39; written as &#039;, while CDATA and the doctype keep their text. An
  // error's column is where reading stopped, so <a> left open is reported at column 4, just behind
  // it.
  struct {
    const char *text, *result;
  } cases[] = {
      {"<?xml version=\"1.0\"?>\n<!DOCTYPE x [<!ENTITY a \"b\">]>\n<a b = 'c' d=\"&lt;&#39;&#x1F600;\"/>",
       "<?xml version=\"1.0\"?>\n<!DOCTYPE x [<!ENTITY a \"b\">]>\n<a b=\"c\" d=\"&lt;&#039;😀\"/>"},
      {"<a/><b/>", "<a/><b/>"},
      {"<é:a-b.c_1>x > y & z &foo; &#xZ; &&amp;</é:a-b.c_1 >",
       "<é:a-b.c_1>x &gt; y &amp; z &amp;foo; &amp;#xZ; &amp;&amp;</é:a-b.c_1>"},
      {"<a><!-- x --><![CDATA[<b>&amp;]]></a>", "<a><!-- x --><![CDATA[<b>&amp;]]></a>"},
      {"<a>", "Unclosed node <a> at line 1 col 4"},
      {"<a", "Unexpected end at line 1 col 3"},
      {"<a b=\"c", "Unexpected end at line 1 col 8"},
      {"<a><!-- x", "Unexpected end at line 1 col 10"},
      {"<!DOCTYPE a", "Unexpected end at line 1 col 12"},
      {"<a>\n<b></a>", "Expected </b> at line 2 col 6"},
      {"</a>", "Nothing to close here at line 1 col 3"},
      {"<a b>", "Expected = at line 1 col 5"},
      {"<a b=c>", "Expected \" at line 1 col 6"},
      {"<a b='1' b='2'/>", "Duplicate attribute b at line 1 col 11"},
      {"<a><1 2></a>", "Expected = at line 1 col 8"},
      {"<>", "Expected node name at line 1 col 2"},
  };
  for (auto& c : cases) EXPECT_EQ(parsed(c.text), c.result) << c.text;

  std::string deep;
  for (int i = 0; i < 1000; ++i) deep += "<a>";
  // A thousand levels are still accepted, and the only complaint is the missing end, at 1000 * 3 +
  // 1. One level more hits the limit.
  EXPECT_EQ(parsed(String(deep)), "Unclosed node <a> at line 1 col 3001");
  EXPECT_EQ(parsed(String(deep + "<a>")), "Too many nodes inside each other at line 1 col 3004");

  Ref<Xml> root = Xml::parse("<r> <a></a><b/> </r>")->firstElement();
  // The blanks between tags are nodes too: a blank, a, b and another blank.
  EXPECT_EQ(root->children.length(), 4);
  EXPECT_EQ(root->firstChild()->nodeValue, " ");
  // An element with separate start and end tags gets an empty text node, one closed by /> gets no
  // child. That difference lets each be written back in its own form.
  EXPECT_EQ(root->firstElement()->firstChild()->nodeValue, "");
  EXPECT_EQ(root->children[2]->firstChild(), nullptr);
  EXPECT_EQ(root->parent->nodeType, Xml::Document);  // though only the root was kept
}

TEST(Xml, KeepsItsTreeWhole) {
  Ref<Xml> a = Xml::createElement("a"), b = Xml::createElement("b");
  for (const char* name : {"x", "y", "z"}) a->addChild(Xml::createElement(name));
  // The first iterator keeps the children as they are now; the second reads the list as it is
  // walked, so it sees the move below.
  Ref<Iterator> snapshot = a->elements(), live = a->iterator();
  Ref<Xml> x = a->firstChild();
  // Adding a child that is already there moves it to the end instead of listing it twice.
  a->addChild(x);
  EXPECT_EQ(names(live), "y z x ");
  EXPECT_EQ(names(snapshot), "x y z ");
  // Negative positions count from the end, so -1 puts b before the last child.
  a->insertChild(b, -1);
  EXPECT_EQ(names(a->elements()), "y z b x ");
  // Positions beyond either end are clamped: -10 moves b to the front, and 10 below puts the
  // comment last.
  a->insertChild(b, -10);
  a->insertChild(Xml::createComment("c"), 10);
  EXPECT_EQ(names(a->elements()), "b y z x ");
  EXPECT_EQ(names(a->elementsNamed("z")), "z ");

  // A node has one parent at most, so this also takes x out of a.
  b->addChild(x);
  EXPECT_EQ(x->parent, b);
  // Only the actual parent can remove a child; a refused removal leaves the link to b alone.
  EXPECT_FALSE(a->removeChild(x));
  EXPECT_EQ(x->parent, b);
  EXPECT_TRUE(b->removeChild(x));
  EXPECT_FALSE(x->parent);

  a->set("k", "1");
  a->set("l", "2");
  // Setting an attribute again changes its value but not its place.
  a->set("k", "3");
  EXPECT_EQ(names(a->attributes()), "k l ");
  a->remove("none");
  EXPECT_TRUE(a->get("none").isNull() && !a->exists("none"));
  a->addChild(a->firstElement());  // itself, moved to the end
  EXPECT_EQ(names(a->elements()), "y z b ");
}

TEST(Xml, RefusesWhatANodeCannotDo) {
  Ref<Xml> text = Xml::createPCData("t"), element = Xml::createElement("e"), document = Xml::createDocument();
  struct {
    // Each call is wrapped so that it runs, and throws, only inside the try below. The lambdas
    // copy the references and so keep the nodes alive.
    Function call;
    const char* message;
  } cases[] = {
      {Function([=] { text->get("x"); }), "Bad node type, expected Element but found PCData"},
      {Function([=] { return String(document->nodeName); }), "Bad node type, expected Element but found Document"},
      {Function([=] { return String(element->nodeValue); }), "Bad node type, unexpected Element"},
      {Function([=] { text->addChild(element); }), "Bad node type, expected Element or Document but found PCData"},
      {Function([=] { element->addChild(nullptr); }), "Null Object Reference"},
      {Function([=] { Access::att(element, "x"); }), "e is missing attribute x"},
      {Function([=] { Access::node(document, "x"); }), "Document is missing element x"},
      {Function([=] { Access::innerData(element); }), "e does not have data"},
  };
  for (auto& c : cases) try {
      c.call();
      // Reached only if the call did not throw. It records the failure and lets the remaining rows
      // run.
      ADD_FAILURE() << c.message;
    } catch (const Thrown& error) {
      EXPECT_EQ(error.value.toString(), c.message);
    }
  // Blank text followed by CDATA is joined to it, and the comment is ignored.
  EXPECT_EQ(Access::innerData(Xml::parse("<a> <![CDATA[b]]><!--c--></a>")->firstElement()), " b");
}

TEST(XmlPrinter, WritesTheSameTextEveryTime) {
  auto make = [](const char* name, std::initializer_list<Ref<Xml>> children) {
    Ref<Xml> element = Xml::createElement(name);
    for (const Ref<Xml>& child : children) element->addChild(child);
    return element;
  };
  Ref<Xml> listed = make("e", {});
  // The first three values keep their outer blanks and are escaped; the attribute that holds only
  // white space is not printed at all.
  for (const char* name : {"a", "b", "c", "blank"}) listed->set(name, name == std::string("blank") ? " \t" : " <'\"> ");
  Ref<Xml> ordered = Xml::parse("<e a='1' b='2' c='3'/>")->firstElement();
  // The order is also a filter: x does not exist and is skipped, and b is not named and so not
  // printed.
  ordered->attributeOrder = {"c", "x", "a"};
  // An element is closed as empty if its children are only blank comments, blank CDATA or a
  // doctype, yet an empty text node is enough to open it. Line breaks and tabs vanish from
  // comments. An end mark inside content is broken up: ]]> is split over two CDATA sections, and
  // --> gets a space.
  struct {
    Ref<Xml> node;
    const char *plain, *pretty;
  } cases[] = {
      {make("a", {make("b", {}), Xml::createPCData("hi")}), "<a><b/>hi</a>", "<a>\n\t<b/>\n\thi\n</a>\n"},
      {make("e", {Xml::createPCData("")}), "<e></e>", "<e>\n</e>\n"},
      {make("e", {Xml::createComment(" \n"), Xml::createCData(" "), Xml::createDocType("d")}), "<e/>", "<e/>\n"},
      {make("e", {Xml::createDocType("d"), Xml::createProcessingInstruction("p"), Xml::createComment("a\r\nb\tc")}),
       "<e><!DOCTYPE d><?p?><!--abc--></e>", "<e>\n<!DOCTYPE d>\n<?p?>\n\t<!--abc-->\n</e>\n"},
      {listed, "<e a=\" &lt;&#039;&quot;&gt; \" b=\" &lt;&#039;&quot;&gt; \" c=\" &lt;&#039;&quot;&gt; \"/>", nullptr},
      {ordered, "<e c=\"3\" a=\"1\"/>", nullptr},
      {Xml::createPCData("a<b & 'c'"), "a&lt;b &amp; 'c'", nullptr},
      {Xml::createCData("a]]>b"), "<![CDATA[a]]]]><![CDATA[>b]]>", nullptr},
      {Xml::createComment("a-->b"), "<!--a-- >b-->", nullptr},
  };
  for (auto& c : cases) {
    EXPECT_EQ(XmlPrinter::print(c.node), c.plain);
    // A missing pretty form stands for the plain one with a line break after it.
    EXPECT_EQ(XmlPrinter::print(c.node, true), c.pretty ? c.pretty : c.plain + "\n"_s);
  }
  Ref<Xml> ring = make("ring", {});
  // The node becomes its own child, so printing has to notice the endless depth and throw.
  ring->addChild(ring);
  EXPECT_THROW(XmlPrinter::print(ring), Thrown);
}

}  // namespace
